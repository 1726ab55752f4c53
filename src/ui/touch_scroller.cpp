#include "ui/touch_scroller.h"

#include <algorithm>
#include <cstdlib>
#include <string>

#include "base/debug_log.h"
#include "base/glide.h"
#include "ui/game_canvas.h"

namespace {
constexpr int PRESS_USED = -1000;  // the press has already chosen
constexpr int LONG_PRESS = 5;      // steps
constexpr int TAP_REACH = 19;      // pixels a tap may move
}  // namespace

void TouchScroller::configure(int itemCount, int itemSize, int viewX, int viewY, int viewW, int viewH,
                              int columns) {
  this->itemCount = itemCount;
  this->itemSize = itemSize;
  this->viewX = viewX;
  this->viewY = viewY;
  this->viewW = viewW;
  this->viewH = viewH;
  this->columns = columns;
  const int rows = columns < 1 ? 0 : (itemCount + columns - 1) / columns;
  maxY = std::max(0, rows * itemSize - viewH);
  if (DebugLog::isOn()) {
    DebugLog::log("nItem= " + std::to_string(itemCount) + " ITEMSIZE= " + std::to_string(itemSize) +
                  " heghit= " + std::to_string(viewH));
  }
}

void TouchScroller::centerOn(int pos) { targetY = std::clamp(pos - (viewH - itemSize) / 2, 0, maxY); }

// The item under the pointer when the content is moved by the given offset.
int TouchScroller::itemAt(int offset) const {
  if (itemSize < 1 || columns < 1) return -1;
  const auto& input = GameCanvas::instance();
  const int column = (input.pointerX - viewX) / itemSize;
  const int row = (offset + input.pointerY - viewY) / itemSize;
  return columns >= 2 ? columns * row + column : row;
}

ScrollResult TouchScroller::handlePointer() {
  auto& input = GameCanvas::instance();
  const int y = input.pointerY;
  bool chosen = false;
  if (input.pointerDown) {
    if (dragging) {
      dragStep(y);
    } else if (input.isPointerHoldIn(viewX, viewY, viewW, viewH)) {
      history_.fill(y);
      dragging = true;
      pressY_ = y;
      selected = -1;
      pressedWhileFlinging_ = flingSpeed_ != 0;
      flingSpeed_ = 0;
    }
  }
  if (input.pointerReleased && dragging) {
    input.pointerReleased = false;
    chosen = release(y);
    dragging = false;
    dragSteps_ = 0;
  }
  return {selected, chosen};
}

void TouchScroller::dragStep(int y) {
  if (++dragSteps_ > LONG_PRESS && y == pressY_ && !pressedWhileFlinging_) {
    pressY_ = PRESS_USED;
    selected = itemAt(targetY);
  }
  const int delta = y - history_[0];
  if (delta != 0) selected = -1;
  history_ = {y, history_[0], history_[1]};
  targetY = std::clamp(targetY - delta, 0, maxY);
  scrollY -= scrollY >= 0 && scrollY <= maxY ? delta : delta / 2;
}

// True when an item was chosen.
bool TouchScroller::release(int y) {
  if (std::abs(y - history_[0]) <= TAP_REACH && std::abs(y - pressY_) <= TAP_REACH &&
      !pressedWhileFlinging_) {
    flingSpeed_ = 0;
    pressY_ = PRESS_USED;
    selected = itemAt(scrollY);
    targetY = std::clamp(scrollY, 0, maxY);
    return selected != -1;
  }
  if (selected != -1) return dragSteps_ > LONG_PRESS;
  if (pressedWhileFlinging_) return false;
  if (scrollY < 0 || scrollY > maxY) {
    targetY = scrollY < 0 ? 0 : maxY;
  } else {
    const int flick = y - history_[2];
    flingSpeed_ = flick > 10 ? -1000 : flick < -10 ? 1000 : 0;
  }
  return false;
}

void TouchScroller::update() {
  if (dragging) return;
  if (flingSpeed_ != 0) {
    const int wanted = targetY + flingSpeed_ / 100;
    targetY = std::clamp(wanted, 0, maxY);
    if (targetY == wanted) scrollY = targetY;
    flingSpeed_ = flingSpeed_ * 9 / 10;
    if (std::abs(flingSpeed_) < 100) flingSpeed_ = 0;
  }
  glide(scrollY, targetY, fracY_);
}
