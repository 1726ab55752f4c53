#pragma once

#include <cstdint>

// A skill that is held back until it is strong enough. It lasts until its shot has struck.
struct Charge {
  enum Kind { NONE, SPHERE, BEAM, EXPLOSION } kind = NONE;
  bool isReleased = false;  // the skill is being used
  int ticks = 0;            // how far a sphere has lifted its owner
  int limitMs = 0;
  int64_t startedAt = 0;
  int animIndex = 0;  // how it explodes

  bool isGrowing() const { return kind != NONE && !isReleased; }
  void end() { *this = {}; }
};
