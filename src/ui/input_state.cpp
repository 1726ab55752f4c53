#include "ui/input_state.h"

namespace {
bool contains(int x, int y, int w, int h, int pointX, int pointY) {
  return x <= pointX && pointX <= x + w && y <= pointY && pointY <= y + h;
}
}  // namespace

void InputState::clearKeyPressed() {
  keyPressed.fill(false);
  pointerReleased = false;
}

void InputState::clearKeyHold() { keyHold.fill(false); }

void InputState::clearKeys() {
  keyPressed.fill(false);
  keyHold.fill(false);
}

bool InputState::takeClick() {
  if (!isClick()) return false;
  pointerReleased = pointerClick = false;
  return true;
}

bool InputState::isPointerHoldIn(int x, int y, int w, int h) const {
  if (pointerClick) return beganIn(x, y, w, h);
  return (pointerDown || pointerReleased) && contains(x, y, w, h, pointerX, pointerY);
}

bool InputState::beganIn(int x, int y, int w, int h) const {
  return (pointerDown || pointerReleased) && contains(x, y, w, h, pointerFirstX, pointerFirstY);
}

bool InputState::isHoverIn(int x, int y, int w, int h) const { return contains(x, y, w, h, hoverX, hoverY); }
