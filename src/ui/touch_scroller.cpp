/*
 * Turns pointer input into a scroll position and a chosen item for one list or grid. configure()
 * sets the limits, handlePointer() feeds presses, drags and releases to the fling, and update()
 * lets it move on when no finger drags. Keys and centerOn() change only the target.
 */
#include "ui/touch_scroller.h"

#include <algorithm>
#include <string>

#include "base/debug_log.h"
#include "ui/game_canvas.h"

namespace {
constexpr int LONG_PRESS = 5;  // steps
}  // namespace

void TouchScroller::configure(int itemCount, int itemSize, int viewX, int viewY, int viewW, int viewH,
                              bool vertical, int columns) {
  this->itemCount = itemCount;
  this->itemSize = itemSize;
  this->viewX = viewX;
  this->viewY = viewY;
  this->viewW = viewW;
  this->viewH = viewH;
  this->vertical = vertical;
  this->columns = columns;
  if (vertical) {
    // Rounds up to whole rows: 7 items in 3 columns take 3 rows, which at 20 pixels each in a view
    // of 45 leave a maxY of 15.
    const int rows = columns < 1 ? 0 : (itemCount + columns - 1) / columns;
    maxY = rows * itemSize - viewH;
  } else {
    maxX = columns * itemSize - viewW;
  }
  maxX = std::max(0, maxX);
  maxY = std::max(0, maxY);
  if (DebugLog::isOn()) {
    DebugLog::log("nItem= " + std::to_string(itemCount) + " ITEMSIZE= " + std::to_string(itemSize) +
                  " heghit= " + std::to_string(viewH));
  }
}

void TouchScroller::centerOn(int pos) {
  if (vertical) {
    // Half of the spare room goes before the item: with a view of 100 and items of 20, pos 200
    // gives 160.
    targetY = std::clamp(pos - (viewH - itemSize) / 2, 0, maxY);
  } else {
    targetX = std::clamp(pos - (viewW - itemSize) / 2, 0, maxX);
  }
}

void TouchScroller::scrollBy(int pixels) { targetY = std::clamp(targetY + pixels, 0, maxY); }

// The item under the pointer.
int TouchScroller::itemAtPointer() const {
  // Both are 0 until configure() has run, and the size is a divisor below.
  if (itemSize < 1 || columns < 1) return -1;
  const auto& input = GameCanvas::instance();
  const int column = (scrollX + input.pointerX - viewX) / itemSize;
  const int row = (scrollY + input.pointerY - viewY) / itemSize;
  const int item = !vertical ? column : columns >= 2 ? columns * row + column : row;
  return item < itemCount ? item : -1;
}

Fling::List TouchScroller::list() {
  return vertical ? Fling::List{scrollY, targetY, maxY} : Fling::List{scrollX, targetX, maxX};
}

ScrollResult TouchScroller::handlePointer() {
  auto& input = GameCanvas::instance();
  const int pos = vertical ? input.pointerY : input.pointerX;
  bool chosen = false;
  if (input.pointerDown) {
    if (dragging) {
      fling_.drag(pos, list());
      // Holding only marks the item under the finger; it is chosen on release.
      selected = fling_.isLongerThan(LONG_PRESS) && input.pointerClick ? itemAtPointer() : -1;
    } else if (input.isPointerHoldIn(viewX, viewY, viewW, viewH)) {
      fling_.press(pos);
      dragging = true;
      selected = -1;
    }
  }
  if (input.pointerReleased && dragging) {
    input.pointerReleased = false;
    if (fling_.release(pos, input.pointerClick, list())) {
      selected = itemAtPointer();
      chosen = selected != -1;
    }
  }
  // Comes last, because the release above counts only for a drag that began inside the view.
  if (!input.pointerDown) dragging = false;
  return {selected, chosen};
}

void TouchScroller::update() {
  if (!dragging) fling_.update(list());
}
