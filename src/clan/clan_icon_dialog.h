#pragma once

#include <memory>
#include <string>

#include "ui/command.h"
#include "ui/touch_scroller.h"

class Canvas;
struct ClanIcon;

// Lets the player choose the icon of a new clan or of the own one.
class ClanIconDialog {
 public:
  ClanIconDialog();

  void show();
  void update();
  void updateKeys();
  void scroll(int pixels) { scroll_.scrollBy(pixels); }
  void paint(Canvas& g);

  bool showing = false;
  std::string clanName;  // of a clan to be founded

 private:
  void moveCursor();
  void choose();
  void slideOut();
  std::shared_ptr<ClanIcon> selectedIcon() const;
  void paintRows(Canvas& g) const;
  void paintPreview(Canvas& g) const;

  int x_ = 0, y_ = 0;
  int selected_ = 0;
  int slidePos_ = 0, slideTarget_ = 0, slideFraction_ = 0;
  CommandPtr chooseCommand_, closeCommand_;
  TouchScroller scroll_;
};
