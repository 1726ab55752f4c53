#pragma once

#include <memory>

#include "world/effects/effect_instance.h"
#include "world/effects/effect_list.h"

// Starts an effect at a point of the map. `hold`: plays per loop, -1 ends at the first end.
inline std::shared_ptr<EffectInstance> playEffect(int id, int x, int y, int layer, int loops, int hold) {
  auto effect = std::make_shared<EffectInstance>(id, x, y, layer, loops, hold);
  EffectList::instance().add(effect);
  return effect;
}
