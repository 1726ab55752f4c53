/*
 * Declares the screen for making a character, of which each client holds one instance at most
 * through shared(). The public overrides are driven by the screen system, and the private methods
 * keep the chosen indexes, the name field and the start maps in step.
 */
#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "base/client.h"
#include "ui/input_field.h"
#include "ui/screen.h"
#include "world/map/bg_item.h"
#include "world/map/tile_map.h"

// A new character: name, race and hair, shown standing on the race's first map.
class CreateCharScreen : public Screen {
 public:
  // Sole owner of the screen: dropInstance() destroys it together with its maps and the typed
  // name.
  struct Shared {
    std::unique_ptr<CreateCharScreen> screen;
  };
  static Shared& shared() { return perClient<Shared>(); }

  static CreateCharScreen& instance();  // made on first use
  static bool isCurrent() { return Screen::isCurrent(shared().screen.get()); }
  static void dropInstance() { shared().screen.reset(); }  // not while it is shown

  CreateCharScreen();

  void switchToMe() override;
  void update() override;
  void updateKey() override;
  void paint(Canvas& g) override;

 private:
  // ROW_COUNT is not a row; chooseRow() wraps around at it.
  enum Row { NAME, RACE, HAIR, ROW_COUNT };
  struct StartMap {
    TileGrid grid;
    std::vector<BgItem> decorations;
  };

  void preloadMaps();
  std::vector<BgItem> readDecorations(int mapId) const;
  void showRaceMap();
  void showGround() const;
  void changeRace(int step);
  void changeHair(int step);
  void chooseRow(int row);
  void keepKeyboard();
  void updatePointer();
  void create();
  void paintPanel(Canvas& g);
  void paintPreview(Canvas& g) const;

  std::array<StartMap, 3> maps_;
  InputField nameField_;
  // Both stay within 0 to 2, since they index the maps and tables.
  int race_ = 1, hairStyle_ = 0;
  int row_ = NAME;
  int blinkCounter_ = 0;
  int panelX_ = 0, panelY_ = 0;
  int previewX_ = 0, previewY_ = 0;
};
