#pragma once

#include "world/pointers.h"

// The rope of a skill: one holds it, the other is bound.
struct Tie {
  bool isTied = false;  // bound: can't move
  bool ties = false;    // holds the rope; one of these two is bound
  Weak<Char> tiedChar;
  Weak<Mob> tiedMob;

  void letGo() {
    ties = false;
    tiedChar.reset();
    tiedMob.reset();
  }
};
