#pragma once

#include <cstdint>

#include "base/client.h"

// Fights and collects while the player stays on a map.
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
