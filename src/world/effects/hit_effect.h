#pragma once

#include "world/pointers.h"

struct EffectAnim;

// The animation of a hit on one target, in the list of the character who strikes.
struct HitEffect {
  int frame = 0;
  Weak<MapTarget> target;  // a mob or a character
  const EffectAnim* anim = nullptr;
  bool applied = false;  // the target has shown the hit

  int imageId() const;  // -1 beyond the last frame
};
