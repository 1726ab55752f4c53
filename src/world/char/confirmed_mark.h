#pragma once

#include <array>

#include "base/client.h"
#include "graphics/image.h"

class Canvas;

// The blinking mark beside the name of a confirmed account.
class ConfirmedMark {
 public:
  static ConfirmedMark& instance() { return perClient<ConfirmedMark>(); }

  void loadImages();
  void paint(Canvas& g, bool isBlue, int x, int y) const;

 private:
  using Frames = std::array<ImagePtr, 20>;
  Frames blue_, red_;
};
