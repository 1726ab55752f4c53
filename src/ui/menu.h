#pragma once

#include <functional>
#include <string>
#include <vector>

#include "graphics/image.h"
#include "ui/command.h"
#include "ui/touch_scroller.h"

class Canvas;

// A row of square tiles that slides up from the bottom, one for each command.
class Menu {
 public:
  static void loadImages();

  void show(std::vector<CommandPtr> commands);
  void showLocked(std::vector<CommandPtr> commands);  // one has to be chosen
  void showAt(std::vector<CommandPtr> commands, int x, int y);

  // What the menu may take of the input.
  struct Taken {
    bool softKeys = true;  // with them a tap beside the row, which closes the menu
    bool pointer = true;
  };
  void updateKey(Taken taken);
  void update();
  void paint(Canvas& g);

  bool isOpen() const { return showing && !closing_; }  // until it slides out
  bool isSliding() const;
  bool isPerforming() const { return closing_ || performDelay_ > 0; }  // the player has chosen or closed it
  void performSelected();
  void finishClose();
  void drop();  // something else takes its place; nothing was chosen

  std::function<void()> opening;  // called first: what lies in the menu's place makes room
  // Called as soon as the player has chosen, and again when the row is gone, before the chosen command runs:
  // the question of the menu goes. `byPlayer`: the menu was closed, and nothing was chosen.
  std::function<void(bool byPlayer)> closed;

  bool showing = false;
  std::vector<CommandPtr> commands;
  int selected = -1;
  int left = 0, top = 0;
  bool locked = false;

  struct Shared {
    ImagePtr tileImage, selectedTileImage;
  };
  static Shared& shared();

 private:
  static constexpr int TILE = 60;

  static int stepFor(int count, int width);
  void updateKeys(bool softKeysOn);
  void select(int index);
  void updatePointer(bool mayClose);
  void closeByPlayer();
  void slideOut();
  void slideIn();
  void finishDelay();

  TouchScroller tiles_;
  std::vector<int> tileY_;  // where each tile is on its way in or out
  int openTicks_ = 0;       // since the slide began; tile after tile starts to move
  int performDelay_ = 0;    // steps until the selected command is chosen
  bool closing_ = false, chosen_ = false, closedByPlayer_ = false;
};
