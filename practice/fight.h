#pragma once

#include "practice/world.h"

namespace practice {

// A hero uses a skill on a mob; false when it can't now.
bool strikeMob(World& world, Hero& hero, const KnownSkill& skill, Mob& mob);
void strikeHero(World& world, Hero& hero, Hero& other, const KnownSkill& skill);
KnownSkill skillOf(const Character& character, int templateId);
void teach(Hero& hero, const SkillTemplate& skill);  // and puts it where the player finds it
// Pays for a use of the skill; false when it isn't ready.
bool pay(World& world, Hero& hero, const KnownSkill& skill);
void hurt(World& world, Hero& hero, Mob& mob, int64_t damage, bool critical);
void die(World& world, Hero& hero);

// Onto the ground at that column. The owner is a character, or -1: anybody.
const GroundItem& putDown(World& world, Zone& zone, const Thing& thing, int x, int32_t owner);

void fightBack(World& world, Zone& zone);  // angry mobs strike, dead ones come back
void clearAway(World& world, Zone& zone);  // things that nobody picked up
void gainPower(Hero& hero, int64_t amount);
void revive(Hero& hero);
void showHealing(const Hero& hero);

void selectSkill(Visitor& visitor, const Request& request);
void attackMobs(Visitor& visitor, const Request& request);
void attackChars(Visitor& visitor, const Request& request);
void pickItem(Visitor& visitor, const Request& request);
void returnHome(Visitor& visitor, const Request& request);
void reviveHere(Visitor& visitor, const Request& request);

}  // namespace practice
