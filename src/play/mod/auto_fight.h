#pragma once

#include <cstdint>

#include "base/client.h"
#include "world/pointers.h"

// Fights and collects while the player stays on a map.
class AutoPlay {
 public:
  static AutoPlay& instance() { return perClient<AutoPlay>(); }

  static constexpr int PICK_ATTEMPT_LIMIT = 20;

  void tick();

 private:
  void waitFor(int millis);
  bool isWaiting() const;
  bool pickStep();
  // True when the next step has to wait for a moment.
  static bool fightMob();
  static bool fightChar();

  int64_t waitsUntil_ = 0;
  bool pickPending_ = false;
  GroundItemPtr nextPick_;
};
