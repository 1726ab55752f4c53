/*
 * Finds the current frame's image; without an animation there is none either.
 */
#include "world/effects/hit_effect.h"

#include "world/effects/effect_anim.h"

int HitEffect::imageId() const {
  const bool shown = anim && frame >= 0 && frame < static_cast<int>(anim->frames.size());
  return shown ? anim->frames[frame].imageId : -1;
}
