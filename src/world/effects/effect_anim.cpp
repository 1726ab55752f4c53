/*
 * Finds an effect by its id, counted from 1, or gives null outside the table.
 */
#include "world/effects/effect_anim.h"

#include "world/world_screen.h"

const EffectAnim* EffectAnim::find(int effectId) {
  const auto& table = WorldScreen::shared().effectTemplates;
  return effectId >= 1 && effectId <= static_cast<int>(table.size()) ? &table[effectId - 1] : nullptr;
}
