/*
 * Finds the things on the current map, moves them on by one step and empties their lists. The own
 * character is looked up and updated apart from the list of the others. Lookups return an owning
 * pointer, or an empty one when nothing matches. The order within a step and within the clearing
 * matters, since crafts and effects refer to characters.
 */
#include "world/map_things.h"

#include <algorithm>

#include "base/client.h"
#include "world/char/own_char.h"
#include "world/effects/bg_effect.h"
#include "world/effects/dust.h"
#include "world/effects/effect_layers.h"
#include "world/effects/effect_list.h"
#include "world/effects/float_texts.h"
#include "world/effects/hit_sparks.h"
#include "world/effects/overlay_object.h"
#include "world/item/ground_item.h"
#include "world/map/hint_popup.h"
#include "world/map/transport.h"
#include "world/mob/mob.h"
#include "world/npc/bean_tree.h"
#include "world/npc/npc_char.h"
#include "world/talk/menu_question.h"
#include "world/update_each.h"

namespace {

// Gives the first match. The predicates look into the entries, so the lists must hold no empty
// pointers.
template <class T, class Predicate>
std::shared_ptr<T> findIn(const std::vector<std::shared_ptr<T>>& list, Predicate predicate) {
  const auto found = std::find_if(list.begin(), list.end(), predicate);
  return found == list.end() ? nullptr : *found;
}

}  // namespace

MapThings& MapThings::instance() { return perClient<MapThings>(); }

CharPtr MapThings::findChar(int charId) const {
  return findIn(chars, [charId](const CharPtr& character) { return character->charId == charId; });
}

CharPtr MapThings::findAnyChar(int charId) const {
  return Char::getOwnChar().charId == charId ? Char::ownCharPtr() : findChar(charId);
}

MobPtr MapThings::mobAt(int index) const {
  // The index is cut to a signed byte: 200 becomes -56 and finds nothing, while 256 becomes 0 and
  // finds the first mob.
  const int8_t position = static_cast<int8_t>(index);
  return position >= 0 && position < static_cast<int>(mobs.size()) ? mobs[position] : nullptr;
}

MobPtr MapThings::findMob(int mobIndex) const {
  // For a pet the same field holds the id of its owner, so without the test a pet could pass for a
  // mob.
  return findIn(mobs, [=](const MobPtr& mob) { return !mob->isPet && mob->mobIndex == mobIndex; });
}

MobPtr MapThings::findPet(int ownerId) const {
  return findIn(mobs, [=](const MobPtr& mob) { return mob->isPet && mob->mobIndex == ownerId; });
}

NpcPtr MapThings::findNpc(int templateId) const {
  // Cut to 16 bits before comparing, so 65535 looks for -1.
  const int16_t wanted = static_cast<int16_t>(templateId);
  return findIn(npcs, [wanted](const NpcPtr& npc) { return npc->templateId() == wanted; });
}

void MapThings::step() {
  updateEach(chars);
  // Crafts follow the other characters, so the place they give a passenger stands after that one's
  // own update. They precede the own character, who reacts to them in the same step.
  Transport::updateAll();
  const std::shared_ptr<OwnChar> own = Char::ownCharPtr();
  own->update();
  EffectList::instance().updateAll();
  updateEach(mobs);
  updateEach(npcs);
  Dust::instance().update();
  FloatTexts::instance().update();
  HintPopup::updateAll();
  HitSparks::instance().update();
  updateEach(items);
  MenuQuestion::instance().update();
  OverlayObject::updateAll();
  BgEffect::updateAll();
}

void MapThings::clear() {
  EffectLayers::clearMap();  // while those whom they hold are still here
  chars.clear();
  Transport::shared().transports.clear();
  items.clear();
  OverlayObject::Shared& overlay = OverlayObject::shared();
  for (auto* list : {&overlay.worldObjects, &overlay.topObjects, &overlay.decorObjects, &overlay.moveMarkers,
                     &overlay.loopEffects}) {
    list->clear();
  }
  FloatTexts::instance() = {};
  HitSparks::instance().clear();
  MenuQuestion::instance().drop();
  mobs.clear();
  npcs.clear();
  // The own character outlives the clearing; only the moves still queued are dropped.
  Char::getOwnChar().moveQueue.clear();
}
