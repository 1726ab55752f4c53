#pragma once

// A gliding streak. All values in thousandths of a pixel.
struct Mover {
  int x1 = 0, y1 = 0, x2 = 0, y2 = 0;
  int vx = 0, vy = 0;  // per step
  bool thick = false;

  void step() { x1 += vx, y1 += vy, x2 += vx, y2 += vy; }
};
