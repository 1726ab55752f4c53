#pragma once

// A point of the pointer's trail, or a sparkle that waits for its turn.
struct PointRecord {
  int x = 0, y = 0;
  int frame = 0;  // -1: not started
  int delay = 0;  // steps to wait
  int wait = 0;   // steps waited
};
