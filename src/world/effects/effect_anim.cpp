#include "world/effects/effect_anim.h"

#include "world/effects/hit_effect.h"
#include "world/world_screen.h"

const EffectAnim* EffectAnim::find(int effectId) {
  const auto& table = WorldScreen::shared().effectTemplates;
  return effectId >= 1 && effectId <= static_cast<int>(table.size()) ? &table[effectId - 1] : nullptr;
}

int HitEffect::imageId() const {
  const bool shown = anim && frame >= 0 && frame < static_cast<int>(anim->frames.size());
  return shown ? anim->frames[frame].imageId : -1;
}
