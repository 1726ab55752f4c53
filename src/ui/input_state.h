#pragma once

#include <array>
#include <cstdint>

#include "ui/key_codes.h"

// The keys and the pointer as every screen, dialog and panel reads them. Positions in game pixels.
struct InputState {
  struct Point {
    int x = 0, y = 0;
  };
  using Keys = std::array<bool, KeyCodes::COUNT>;
  Keys keyPressed{};  // pressed since it was last consumed
  Keys keyHold{};
  int lastTypedKey = 0;
  int64_t lastInputTime = 0;

  bool pointerDown = false;
  bool pointerClick = false;  // the press has not moved more than 9 pixels
  bool pointerReleased = false;
  int pointerX = 0, pointerY = 0;
  int pointerFirstX = 0, pointerFirstY = 0;  // where it was pressed
  int hoverX = 0, hoverY = 0;
  std::array<Point, 4> pointerTrail{};  // the last points of a drag, a ring
  int pointerTrailIndex = 0;
  int64_t tapTime = 0;         // when the map was tapped; 0 once the tap had its effect
  bool dragActive = false;     // the press is for the map: it may pull the picture
  int keyboardShownSteps = 0;  // how long the on-screen keyboard has been visible

  void clearKeyPressed();  // and pointerReleased
  void clearKeyHold();
  void clearKeys();  // pressed and held ones; the pointer keeps its click
  bool isClick() const { return pointerClick && pointerReleased; }
  bool takeClick();  // true once for each click
  // The pointer is held or was just released in this rectangle, edges included. As long as it is a click, it
  // is where it was pressed: a finger slips a little.
  bool isPointerHoldIn(int x, int y, int w, int h) const;
  bool isClickIn(int x, int y, int w, int h) const { return isClick() && isPointerHoldIn(x, y, w, h); }
  // The press that lasts or has just ended began there, wherever it is now.
  bool beganIn(int x, int y, int w, int h) const;
  bool isHoverIn(int x, int y, int w, int h) const;
};
