#pragma once

#include "world/pointers.h"

class Mob;

// Whom the slaughter fights, of those that may be struck (strikes.h).
bool isValidMobTarget(const MobPtr& mob);
MobPtr nearestMob();
MobPtr waitingMob();  // when nobody is left: one that will come back
CharPtr lastAttackableChar();
