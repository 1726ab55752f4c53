/*
 * Sets, clears and reads the weak pointers to what a character points at.
 */
#include "world/char/focus.h"

#include "world/item/ground_item.h"
#include "world/mob/mob.h"
#include "world/npc/npc_char.h"

void Focus::clear() {
  mob.reset();
  npc.reset();
  character.reset();
  item.reset();
}

// A cast that fails gives null, so setting one kind empties the others and a null thing empties
// all four. The npc test keeps an NpcChar out of character.
void Focus::set(const MapTargetPtr& thing) {
  mob = std::dynamic_pointer_cast<Mob>(thing);
  npc = std::dynamic_pointer_cast<NpcChar>(thing);
  character = npc ? nullptr : std::dynamic_pointer_cast<Char>(thing);
  item = std::dynamic_pointer_cast<GroundItem>(thing);
}

void Focus::dropAttackTarget() {
  mob.reset();
  character.reset();
}

MapTargetPtr Focus::attackTarget() const {
  if (const MobPtr target = mob.lock()) return target;
  return character.lock();
}
