#pragma once

// What a figure that moved at once leaves where it was: for some steps it is still seen there.
struct Afterimage {
  int x = 0, y = 0;
  int ticks = 0;

  void fade() {
    if (ticks > 0) --ticks;
  }
};
