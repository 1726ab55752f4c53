/*
 * Sorts skill effects into four layers, updates them and takes out those that have ended. Lists
 * can change while an effect runs its own code, so both updating and clearing are written to allow
 * for that.
 */
#include "world/effects/effect_layers.h"

#include <utility>

#include "base/client.h"
#include "world/effects/effect_skill.h"

EffectLayers& EffectLayers::instance() { return perClient<EffectLayers>(); }

void EffectLayers::add(std::shared_ptr<EffectSkill> effect) {
  EffectLayers& lists = instance();
  // Any layer value other than 0, 1 and 2 goes behind.
  List& list = effect->layer == 0   ? lists.screen
               : effect->layer == 1 ? lists.front
               : effect->layer == 2 ? lists.middle
                                    : lists.behind;
  list.push_back(std::move(effect));
}

void EffectLayers::updateAll() {
  EffectLayers& lists = instance();
  for (List* list : {&lists.screen, &lists.middle, &lists.front, &lists.behind}) {
    // An update may start further effects; those have their first step next time.
    for (size_t i = list->size(); i-- > 0;) {
      if (i >= list->size()) continue;  // all effects were just cleared
      // A copy of the pointer, so that the effect lives through its update even if the list is
      // cleared meanwhile.
      const auto effect = (*list)[i];
      effect->update();
      // Removed by value, since the index may no longer be right after the update.
      if (effect->ended) std::erase(*list, effect);
    }
  }
}

void EffectLayers::paint(const List& list, Canvas& g) {
  for (const auto& effect : list) {
    if (!effect->ended) effect->paint(g);
  }
}

static void clear(EffectLayers::List& list) {
  // The list is emptied before the effects end, so whatever end() does to it can't disturb this
  // loop, and effects added meanwhile stay.
  for (const auto& effect : std::exchange(list, {})) effect->end();
}

void EffectLayers::clearMap() {
  // Effects on the screen layer are left running; clearAll() ends those too.
  EffectLayers& lists = instance();
  for (List* list : {&lists.front, &lists.middle, &lists.behind}) clear(*list);
}

void EffectLayers::clearAll() {
  clearMap();
  clear(instance().screen);
}
