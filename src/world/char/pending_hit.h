#pragma once

#include <cstdint>
#include <memory>

#include "world/pointers.h"

// A hit takes its HP at once, but the player sees it only when the blow arrives: the number, the hurt pose
// and the shorter bar. Until then whoever strikes keeps the hit, and then lands it. When nobody keeps it any
// more, its target lands it.
struct PendingHit {
  Weak<Char> target;
  int64_t damage = 0;
  int64_t lostHp = 0;  // shown in the target's bar until the hit lands
  bool isCritical = false, isOfMob = false;
  int age = 0;  // steps

  static void land(std::shared_ptr<PendingHit> hit);  // does nothing without a hit, or when it has landed
};
using PendingHitPtr = std::shared_ptr<PendingHit>;
