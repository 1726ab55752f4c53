#pragma once

#include <vector>

#include "base/client.h"

class Canvas;

// The names that one frame shows over people and things. Where two would cover each other, the later one
// stands higher.
class NameLabels {
 public:
  static NameLabels& getInstance() { return perClient<NameLabels>(); }

  void clear() { taken_.clear(); }
  // `y`, or the nearest line above it that is free from `left` on.
  int place(const Canvas& g, int left, int y, int width);
  // How far a box has to rise so that it covers none of them; 0 when that would be too far.
  int riseOf(const Canvas& g, int left, int top, int width, int height) const;

 private:
  struct Label {
    int left, y, width;
  };
  std::vector<Label> taken_;  // on the screen
};
