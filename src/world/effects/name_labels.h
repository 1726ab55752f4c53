#pragma once

#include <vector>

#include "base/client.h"

class Canvas;

// The names that one frame shows over people and things, and what is said there. Where two would cover each
// other, the later one stands higher.
class NameLabels {
 public:
  static constexpr int FREE_TOP = 42;  // above it are the bars, the logo and the map's name

  static NameLabels& instance() { return perClient<NameLabels>(); }

  void clear() {
    taken_.clear();
    boxes_.clear();
  }
  // `y`, or the nearest line above it that is free from `left` on.
  int place(const Canvas& g, int left, int y, int width);
  // How far a box has to rise so that it covers none of them; 0 when that would be too far.
  int riseOf(const Canvas& g, int left, int top, int width, int height) const;
  // Returns how far a box has to rise above those placed before, if there is room; it is kept for the next
  // ones. A second box of the same owner takes the place of the first.
  int placeBox(const void* owner, const Canvas& g, int left, int top, int width, int height);

 private:
  struct Label {
    int left, y, width;
  };
  struct Box {
    const void* owner;
    int left, top, width, height;
  };
  std::vector<Label> taken_;  // on the screen
  std::vector<Box> boxes_;
};
