#pragma once

#include "world/pointers.h"

class Mob;

// Whom the automation fights.
bool isValidMobTarget(const MobPtr& mob);
MobPtr nearestMob();
MobPtr waitingMob();  // when nobody is left: one that will come back
CharPtr lastAttackableChar();
