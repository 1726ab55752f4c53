#pragma once

#include <cstdint>

#include "world/pointers.h"

class Mob;

// A blow lands with the mob's attack, or at once when it is still busy with the one before or has died.
void strikeAsMob(Mob& mob, const CharPtr& target, int64_t damage, int mpLoss);

// A mob's HP after a hit, with the damage above it; 0 is a miss and sends it home.
void showMobHit(Mob& mob, int64_t hp, int64_t damage);
