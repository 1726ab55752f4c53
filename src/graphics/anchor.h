/*
 * Ready-made sums of the canvas's anchor bits, each joining a horizontal bit with a vertical one,
 * so that TOP_CENTER is 16 | 1 = 17 and can be passed as one anchor.
 */
#pragma once

#include "graphics/canvas.h"

// Common anchor combinations.
struct Anchor {
  static constexpr int TOP_CENTER = Canvas::TOP | Canvas::HCENTER;
  static constexpr int TOP_LEFT = Canvas::TOP | Canvas::LEFT;
  static constexpr int TOP_RIGHT = Canvas::TOP | Canvas::RIGHT;
  static constexpr int BOTTOM_CENTER = Canvas::BOTTOM | Canvas::HCENTER;
  static constexpr int BOTTOM_LEFT = Canvas::BOTTOM | Canvas::LEFT;
  static constexpr int BOTTOM_RIGHT = Canvas::BOTTOM | Canvas::RIGHT;
  static constexpr int CENTER = Canvas::HCENTER | Canvas::VCENTER;
  static constexpr int LEFT_CENTER = Canvas::VCENTER | Canvas::LEFT;
};
