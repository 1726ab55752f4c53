#pragma once

#include <cstdint>

// A skill that is held back until it is strong enough.
struct Charge {
  enum Kind { NONE, SPHERE, BEAM, EXPLOSION } kind = NONE;  // what grows
  bool sphereFlies = false;                                 // it is large enough and on its way to the target
  bool isReleasing = false;                                 // the skill is being used: no new charge begins
  int ticks = 0;
  int limitMs = 0;
  int64_t startedAt = 0;
  int animIndex = 0;  // another character uses this one at the end

  void reset() {
    kind = NONE;
    sphereFlies = isReleasing = false;
  }
};
