#pragma once

// A point that a character moves to, and how it gets there.
struct MoveStep {
  enum Kind { Stay = 1, RunThere = 2, JumpThere = 3, FallThere = 4 };

  int x = 0, y = 0;
  int kind = 0;
  int direction = 0;  // -1 left, 1 right, 0 straight up or down
};
