#include "world/char/focus.h"

#include "world/char/char.h"
#include "world/mob/mob.h"

void Focus::clear() {
  mob.reset();
  npc.reset();
  character.reset();
  item.reset();
}

MapTargetPtr Focus::attackTarget() const {
  if (const MobPtr target = mob.lock()) return target;
  return character.lock();
}
