#pragma once

#include <cstdint>

// A skill that is held back until it is strong enough.
struct Charge {
  enum Kind { NONE, SPHERE, BEAM, EXPLOSION } kind = NONE;  // what grows
  bool sphereFlies = false;                                 // it is grown and on its way
  bool isReleasing = false;  // it has become a skill in use: no new charge begins
  int ticks = 0;
  int limitMs = 0;
  int64_t startedAt = 0;
  int animIndex = 0;  // of the skill that another character will use

  void reset() {
    kind = NONE;
    sphereFlies = isReleasing = false;
  }
};
