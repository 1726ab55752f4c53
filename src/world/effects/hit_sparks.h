#pragma once

#include <array>

#include "base/client.h"
#include "graphics/image.h"

class Canvas;

// The splinters that fly off where blows of the own character land.
class HitSparks {
 public:
  static HitSparks& instance() { return perClient<HitSparks>(); }

  void add(int x, int y, int direction);  // left out while both places are taken
  void update();
  void paint(Canvas& g) const;
  void clear();

 private:
  struct Spark {
    int x = 0, y = 0, direction = 0;
    int step = -1;  // -1 = free
  };
  std::array<Spark, 2> sparks_;
  std::array<ImagePtr, 3> images_;
};
