#pragma once

#include <array>
#include <memory>
#include <vector>

#include "base/client.h"
#include "graphics/image.h"
#include "login/char_summary.h"
#include "ui/screen.h"

// The account's characters, one row each.
class SelectCharScr : public Screen {
 public:
  struct Shared {
    std::unique_ptr<SelectCharScr> screen;
    std::vector<CharSummary> roster;  // as the server sent it last
    std::array<ImagePtr, 3> raceBackgrounds;
  };
  static Shared& shared() { return perClient<Shared>(); }

  static SelectCharScr& instance();  // made on first use
  static bool isCurrent() { return Screen::isCurrent(shared().screen.get()); }
  SelectCharScr();

  static void loadRaceBackgrounds();
  static void showCharSelect() { instance().switchToMe(); }
  static void showCharList(int count) { instance().layoutRows(count); }  // of the roster

  void enter(int charId);

  void switchToMe() override;
  void update() override;
  void updateKey() override;
  void paint(Canvas& g) override;

 private:
  void layoutRows(int count);
  void selectRow(int row);
  void showRaceBackground(int race) const;
  int rowTop(int row) const;
  int rowsBottom() const;
  void showSelected();
  void paintRow(Canvas& g, int row);

  int panelWidth_, panelHeight_, panelX_, panelY_;
  int scrollY_ = 0;  // of the rows, on a low screen
  std::vector<std::shared_ptr<Command>> enterButtons_;
  int selected_ = 0;
  int animFrame_ = 0;
};
