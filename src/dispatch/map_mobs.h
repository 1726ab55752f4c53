#pragma once

#include <cstdint>

#include "world/pointers.h"

class Char;
class Mob;

// What the target loses, it loses now; one sees it with the mob's blow, or at once without that mob.
void strikeAsMob(const MobPtr& mob, Char& target, int64_t damage);

// A mob's HP after a hit, with the damage above it; 0 is a miss and sends it home.
void showMobHit(Mob& mob, int64_t hp, int64_t damage);
