#include "world/effects/effect_layers.h"

#include "base/client.h"
#include "world/effects/effect_skill.h"

EffectLayers::Shared& EffectLayers::shared() { return perClient<Shared>(); }

void EffectLayers::add(std::shared_ptr<EffectSkill> effect) {
  Shared& lists = shared();
  List& list = effect->layer == 0   ? lists.layer0
               : effect->layer == 1 ? lists.layer1
               : effect->layer == 2 ? lists.layer2
                                    : lists.other;
  list.push_back(std::move(effect));
}

void EffectLayers::updateAll() {
  Shared& lists = shared();
  for (List* list : {&lists.layer0, &lists.layer2, &lists.layer1, &lists.other}) {
    // An update may start further effects; those have their first step next time.
    for (size_t i = list->size(); i-- > 0;) {
      if (i >= list->size()) continue;  // all effects were just cleared
      const auto effect = (*list)[i];
      effect->update();
      if (effect->ended) std::erase(*list, effect);
    }
  }
}

void EffectLayers::paint(const List& list, Canvas& g) {
  for (const auto& effect : list) {
    if (!effect->ended) effect->paint(g);
  }
}

void EffectLayers::clearAll() {
  Shared& lists = shared();
  for (List* list : {&lists.layer0, &lists.other, &lists.layer1, &lists.layer2}) {
    for (const auto& effect : *list) effect->ended = true;
    list->clear();
  }
}
