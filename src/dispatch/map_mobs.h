#pragma once

#include <cstdint>

#include "world/pointers.h"

class Mob;

// A mob's HP after a hit, with the damage above it; 0 is a miss and sends it home.
void showMobHit(Mob& mob, int64_t hp, int64_t damage);
