#pragma once

#include <array>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "base/client.h"
#include "graphics/image.h"
#include "world/camera.h"

class Canvas;

// What a button of the player does. The numbers stand in the stored layout.
enum ButtonFunction { USE_ITEM = 1007, FOCUS_BOSS, TRADE, SHOW_DISCIPLE, SLAUGHTER, SEND_CHAT };

// A round picture button.
class ModButton {
 public:
  ModButton(ImagePtr normalImage, ImagePtr pressedImage, std::string caption, std::function<void()> action,
            int x, int y);

  std::string caption;
  int x, y;  // the centre
  int width, height;
  bool pressed = false;
  // Of those that the player made:
  int function = 0;
  int iconId = 0;      // of the item it uses, 0 for none
  int templateId = 0;  // of that item

  void paint(Canvas& g) const;
  bool takeTap();  // true once for a tap
  void press();

 private:
  ImagePtr normalImage_, pressedImage_;
  std::function<void()> action_;
};

// All buttons of the automation on a phone's screen, five of them made by the player.
class ModButtons {
 public:
  static ModButtons& instance() { return perLogin<ModButtons>(); }
  using Slot = std::unique_ptr<ModButton>;

  static constexpr int SLOT_COUNT = 5;
  std::array<Slot, SLOT_COUNT> userButtons;
  std::array<Slot, 3> musicButtons;
  std::string chatButtonText;

  void loadButtons();  // once a login
  void saveButtons();
  void createButton(const std::string& text, int function, bool isSymbol, int slot, bool save);
  void moveButton(const std::string& text, int slot);
  void deleteButton(int slot);
  void deleteAllButtons();

  void paintWorldButtons(Canvas& g) const;
  void paintLoginButton(Canvas& g);
  bool tapLoginButton();  // true when a tap was for it
  void takeTap();
  Camera::Corner layOut(int x, int y);    // beside the focus button there; returns what they cover
  void layOutSongs();                     // after layOut, when the camera knows what is covered
  std::vector<ModButton*> shown() const;  // the topmost last
  static bool isPointerOnBadge();         // at the top of the picture
  static void pressBadge();               // opens the menu

 private:
  void findPlace(ModButton& button, int slot) const;

  bool areLoaded_ = false;
  std::array<Slot, 3> assistButtons_, mapButtons_;
  Slot secondClientButton_;
};
