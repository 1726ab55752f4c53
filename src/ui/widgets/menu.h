#pragma once

#include <string>
#include <vector>

#include "graphics/image.h"
#include "ui/widgets/command.h"

class Canvas;

// A row of square tiles that slides up from the bottom, one for each command.
class Menu {
 public:
  // Both take the tile pictures from the resources once.
  static void loadImages();

  void show(std::vector<CommandPtr> commands, int position = 0);
  void showLocked(std::vector<CommandPtr> commands, int position = 0);  // one has to be chosen
  void showAt(std::vector<CommandPtr> commands, int x, int y);

  void updateKey();
  void update();
  void paint(Canvas& g);

  bool isSliding() const;
  void performSelected();
  void finishClose();

  bool showing = false;
  std::vector<CommandPtr> commands;
  int selected = -1;
  int left = 0, top = 0;
  int itemWidth = 60, itemHeight = 60;
  int visibleWidth = 0;
  bool locked = false;

  struct Shared {
    ImagePtr tileImage, selectedTileImage;
  };
  static Shared& shared();

 private:
  struct Drag {
    bool active = false;
    int ticks = 0;       // frames the pointer has been held
    int pressX = 0;      // -1000 once used up
    int history[3] = {};  // newest first
    bool wasGliding = false;
  };

  bool open(std::vector<CommandPtr>& commands);
  bool updateKeys();
  void updatePointer();
  void pointerHeld();
  void pointerLifted();
  void closeByPlayer();
  void updateScroll();
  void slideOut();
  void slideIn();
  void keepSelectedInView();
  int tileAt(int x, int scroll) const;

  CommandPtr closeCommand_;
  std::vector<int> tileY_;
  int openTicks_ = 0;
  int performDelay_ = 0;  // frames until the selected command is chosen
  bool chosen_ = false, closedByPlayer_ = false, closing_ = false;
  Drag drag_;
  int flingSpeed_ = 0;  // hundredths of a pixel per frame
  int scrollTarget_ = 0, scrollPos_ = 0, scrollMax_ = 0, scrollRemainder_ = 0;
};
