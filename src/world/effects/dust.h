#pragma once

#include <array>

#include "base/client.h"
#include "graphics/image.h"

class Canvas;

// Puffs of dust under running feet: one to each side at a time.
class Dust {
 public:
  static Dust& instance() { return perClient<Dust>(); }

  void loadImages();  // none with low graphics
  void spawn(int direction, int x, int y);
  void update();
  void paint(Canvas& g) const;

 private:
  struct Puff {
    int x = 0, y = 0, step = -1;  // -1: free
  };

  std::array<std::array<ImagePtr, 5>, 2> images_;
  std::array<Puff, 2> puffs_;
};
