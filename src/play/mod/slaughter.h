#pragma once

#include <cstdint>

#include "base/client.h"

// The slaughter: the character goes to one mob or player of the map after the other, and fights. It also
// collects what lies there, whether it fights or not.
class AutoPlay {
 public:
  static AutoPlay& instance() { return perClient<AutoPlay>(); }

  void tick();

 private:
  // True when the next step has to wait for a moment.
  static bool fightMob();
  static bool fightChar();

  int64_t waitsUntil_ = 0;
};
