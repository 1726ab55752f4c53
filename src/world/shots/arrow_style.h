#pragma once

#include <array>

// The pictures of an arrow: one along the axes, one beside them, one for the diagonals.
struct ArrowStyle {
  int id = 0;
  std::array<int, 3> images{};
};
