#pragma once

#include <array>

#include "graphics/canvas.h"

// Common anchor combinations, and the sky colours by background type.
struct Anchor {
  static constexpr int TOP_CENTER = Canvas::TOP | Canvas::HCENTER;
  static constexpr int TOP_LEFT = Canvas::TOP | Canvas::LEFT;
  static constexpr int TOP_RIGHT = Canvas::TOP | Canvas::RIGHT;
  static constexpr int BOTTOM_CENTER = Canvas::BOTTOM | Canvas::HCENTER;
  static constexpr int BOTTOM_LEFT = Canvas::BOTTOM | Canvas::LEFT;
  static constexpr int BOTTOM_RIGHT = Canvas::BOTTOM | Canvas::RIGHT;
  static constexpr int CENTER = Canvas::HCENTER | Canvas::VCENTER;
  static constexpr int LEFT_CENTER = Canvas::VCENTER | Canvas::LEFT;

  static constexpr std::array<int, 17> BACKGROUND_COLORS{
      0x18B0F8, 0x1D92B6, 0x00A9E0, 0xF8F870, 0x18D89C, 0x31E8F7, 0x369493, 0x6ACEAD, 0xDEB06B,
      0x82A7B8, 0xF48B8C, 0x101010, 0xD4E6EB, 0xE8F8F8, 0x18D89C, 0x282848, 0x3E3E3E};
};
