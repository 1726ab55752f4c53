#pragma once

#include "world/pointers.h"

struct Skill;

// What everything that strikes by itself asks: whom it may strike, with which skill, and the blow without a
// pose.
bool mayStrike(const MobPtr& mob);  // it is there, lives and can be attacked
bool isReady(const Skill& skill);   // may be chosen, has rested, and there is KI for it
bool isUseful(const Skill& skill);  // the same, it needs nobody, and restores only who lacks KI
void endRechargeWhenFull();         // nothing else ends it
// With the current skill, at its cost.
void strike(const MobPtr& mob);
void strike(const CharPtr& other);
