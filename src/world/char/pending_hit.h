#pragma once

#include <cstdint>
#include <memory>

#include "world/pointers.h"

// What is left of a hit once its HP have gone: the number, the pose and the place in the bar, which one sees
// when the blow arrives. Whoever strikes holds it and lands it; one that nobody holds any more lands by
// itself.
struct PendingHit {
  Weak<Char> target;
  int64_t damage = 0;
  int64_t lostHp = 0;  // the target's bar still shows them
  bool isCritical = false, isOfMob = false;
  int age = 0;  // steps

  static void land(std::shared_ptr<PendingHit> hit);  // only once; none does nothing
};
using PendingHitPtr = std::shared_ptr<PendingHit>;
