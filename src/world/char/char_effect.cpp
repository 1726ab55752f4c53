/*
 * Finds effect templates by id and adds a bare one for a new id; unordered_map keeps their
 * addresses valid as it grows, which CharEffect::tmpl needs.
 */
#include "world/char/char_effect.h"

#include <unordered_map>

#include "base/client.h"

const CharEffectTemplate& CharEffectTemplate::find(int id) {
  auto& table = perClient<std::unordered_map<int, CharEffectTemplate>>();
  return table.try_emplace(id, CharEffectTemplate{id}).first->second;
}
