#pragma once

#include <cstdint>

// A skill that is held back until it is strong enough: the energy sphere and the charged beam.
struct Charge {
  bool ofSphere = false, ofBeam = false;  // one of them grows
  bool sphereFlies = false;               // it is grown and on its way
  bool isReleasing = false;               // it has become a skill in use: no new charge begins
  int ticks = 0;
  int limitMs = 0;
  int64_t startedAt = 0;  // also the last second of the skill that restores HP
  int animIndex = 0;      // of the skill that another character will use

  void reset() { ofSphere = ofBeam = sphereFlies = isReleasing = false; }
};
