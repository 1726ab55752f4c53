#pragma once

#include "practice/world.h"

// What skills do besides a blow: they hold mobs, strengthen somebody for a while, or fill the sky.
namespace practice {

// Skills that hold a mob for some seconds; false for all others.
bool holdMob(World& world, Hero& hero, const KnownSkill& skill, Mob& mob);
void endHolds(World& world, Zone& zone);  // of those mobs whose time has come

void endSpells(World& world, Hero& hero);    // those whose time has come
void leaveSpellsBehind(Hero& hero);          // those that don't come along to another map
void breakSpells(World& world, Hero& hero);  // all of them

void changeSkillState(Visitor& visitor, const Request& request);
void aimAtPoint(Visitor& visitor, const Request& request);

}  // namespace practice
