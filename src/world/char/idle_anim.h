#pragma once

#include <vector>

// How the eyes of head 934 glow while its owner stands: frames of the strip, -1 dark.
struct IdleAnim {
  static const std::vector<int> FIRST, LONG_GLOW, SHORT_GLOW;
};
