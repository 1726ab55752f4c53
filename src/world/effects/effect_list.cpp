/*
 * Keeps the map's effects in one list, whose order is also the order of drawing within a layer.
 */
#include "world/effects/effect_list.h"

#include <algorithm>

#include "world/effects/effect_instance.h"

std::shared_ptr<EffectInstance> EffectList::findById(int id) const {
  const auto found = std::ranges::find_if(effects, [id](const auto& effect) { return effect->id == id; });
  return found == effects.end() ? nullptr : *found;
}

void EffectList::removeById(int id) {
  if (const auto effect = findById(id)) std::erase(effects, effect);
}

void EffectList::updateAll() {
  // An update must not add to or remove from this list, as that would invalidate the loop's
  // iterators; finished effects are dropped after it.
  for (const auto& effect : effects) effect->update();
  std::erase_if(effects, [](const auto& effect) { return effect->finished; });
}

void EffectList::paintLayer(Canvas& g, int layer) const {
  for (const auto& effect : effects) {
    if (effect->layer == layer) effect->paint(g);
  }
}

void EffectList::paintBackgroundLayer(Canvas& g, int offsetX, int offsetY, int layer) const {
  for (const auto& effect : effects) {
    if (effect->layer == layer) effect->paintAt(g, offsetX, offsetY);
  }
}
