#pragma once

#include <vector>

struct EffectAnimFrame {
  int imageId = 0;
  int dx = 0, dy = 0;
};

// A short animation of small images, from the record "VT_effect".
struct EffectAnim {
  int id = 0;
  std::vector<EffectAnimFrame> frames;
};
