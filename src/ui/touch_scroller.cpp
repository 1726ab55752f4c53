#include "ui/touch_scroller.h"

#include <algorithm>
#include <cstdlib>
#include <string>

#include "base/debug_log.h"
#include "base/glide.h"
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
    targetY = std::clamp(pos - (viewH - itemSize) / 2, 0, maxY);
  } else {
    targetX = std::clamp(pos - (viewW - itemSize) / 2, 0, maxX);
  }
}

void TouchScroller::scrollBy(int pixels) { targetY = std::clamp(targetY + pixels, 0, maxY); }

// The item under the pointer.
int TouchScroller::itemAtPointer() const {
  if (itemSize < 1 || columns < 1) return -1;
  const auto& input = GameCanvas::instance();
  const int column = (scrollX + input.pointerX - viewX) / itemSize;
  const int row = (scrollY + input.pointerY - viewY) / itemSize;
  const int item = !vertical ? column : columns >= 2 ? columns * row + column : row;
  return item < itemCount ? item : -1;
}

ScrollResult TouchScroller::handlePointer() {
  auto& input = GameCanvas::instance();
  const int pos = vertical ? input.pointerY : input.pointerX;
  bool chosen = false;
  if (input.pointerDown) {
    if (dragging) {
      dragStep(pos);
    } else if (input.isPointerHoldIn(viewX, viewY, viewW, viewH)) {
      history_.fill(pos);
      dragging = true;
      dragSteps_ = 0;
      selected = -1;
      pressedWhileFlinging_ = flingSpeed_ != 0;
      flingSpeed_ = 0;
    }
  }
  if (input.pointerReleased && dragging) {
    input.pointerReleased = false;
    chosen = release(pos);
  }
  if (!input.pointerDown) dragging = false;
  return {selected, chosen};
}

void TouchScroller::dragStep(int pos) {
  int& target = vertical ? targetY : targetX;
  int& shown = vertical ? scrollY : scrollX;
  const int max = vertical ? maxY : maxX;
  const int delta = pos - history_[0];
  history_ = {pos, history_[0], history_[1]};
  target = std::clamp(target - delta, 0, max);
  shown -= shown >= 0 && shown <= max ? delta : delta / 2;
  const bool isLong = ++dragSteps_ > LONG_PRESS && !pressedWhileFlinging_;
  selected = isLong && GameCanvas::instance().pointerClick ? itemAtPointer() : -1;
}

// True when an item was chosen.
bool TouchScroller::release(int pos) {
  int& target = vertical ? targetY : targetX;
  const int shown = vertical ? scrollY : scrollX;
  target = std::clamp(shown, 0, vertical ? maxY : maxX);
  if (pressedWhileFlinging_) return false;
  if (GameCanvas::instance().pointerClick) {
    selected = itemAtPointer();
    return selected != -1;
  }
  const int flick = shown == target ? pos - history_[2] : 0;
  flingSpeed_ = flick > 10 ? -1000 : flick < -10 ? 1000 : 0;
  return false;
}

void TouchScroller::update() {
  if (dragging) return;
  if (flingSpeed_ != 0) {
    int& target = vertical ? targetY : targetX;
    const int max = vertical ? maxY : maxX;
    const int wanted = target + flingSpeed_ / 100;
    target = std::clamp(wanted, 0, max);
    if (target == wanted) (vertical ? scrollY : scrollX) = target;
    flingSpeed_ = flingSpeed_ * 9 / 10;
    if (std::abs(flingSpeed_) < 100) flingSpeed_ = 0;
  }
  glide(scrollX, targetX, fracX_);
  glide(scrollY, targetY, fracY_);
}
