#pragma once

#include <memory>

class Char;
class Mob;
struct EffectAnim;

// The animation of a hit on one target, in the list of the character who strikes.
struct HitEffect {
  int frame = 0;
  std::weak_ptr<Mob> mob;         // one of the two
  std::weak_ptr<Char> character;
  const EffectAnim* anim = nullptr;
  bool applied = false;  // the target has shown the hit

  int imageId() const;  // -1 beyond the last frame
};
