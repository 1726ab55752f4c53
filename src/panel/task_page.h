#pragma once

#include <string>

#include "panel/panel_page.h"
#include "ui/touch_scroller.h"

struct Task;

// What the player has to do next, and the way to the map of the planet.
class TaskPage : public PanelPage {
 public:
  using PanelPage::PanelPage;
  void opened() override { scroller_ = {}; }
  void update() override { scroller_.update(); }
  void updateKeys() override;
  void scroll(int pixels) override { scroller_.scrollBy(pixels); }
  bool holdsPointer() const override { return scroller_.dragging; }
  void paint(Canvas& g) override;
  static int buttonY(const PanelScreen& panel);  // the middle of the button that opens the map

 private:
  struct Step {
    std::string text;
    enum State { DONE, REACHED, OPEN } state = OPEN;
  };

  static constexpr int LAST_MAP_WITH_BUTTON = 52, LAST_MAP_BY_KEY = 62;
  static bool hasMap(int lastMap = LAST_MAP_WITH_BUTTON);
  bool isOnButton() const;
  int textHeight() const;
  static Step stepOf(const Task& task, int step);
  int paintTask(Canvas& g, const Task& task, int y) const;
  int paintSideOrders(Canvas& g, int y) const;
  void paintButton(Canvas& g) const;
  void paintArrows(Canvas& g) const;

  TouchScroller scroller_;
  int lineCount_ = 0;  // of the last paint
};
