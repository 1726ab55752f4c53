#pragma once

// A skill carries a figure off: it has vanished, and the next step sets it down at (x, y).
struct SkillHold {
  int x = 0, y = 0;
  bool movedItself = false;  // a jump of its own, and no pull of another
};
