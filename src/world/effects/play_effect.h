#pragma once

#include <memory>

#include "world/effects/effect_instance.h"
#include "world/effects/effect_list.h"

// Starts an effect at a point of the map, which ends after so many plays; -1 plays without end.
inline std::shared_ptr<EffectInstance> playEffect(int id, int x, int y, int layer, int plays = 1) {
  auto effect = std::make_shared<EffectInstance>(id, x, y, layer, plays);
  EffectList::instance().add(effect);
  return effect;
}
