#pragma once

#include <initializer_list>
#include <utility>

#include "world/pointers.h"

struct Skill;

// What everything that strikes by itself asks: whom it may strike, with which skill, and the blow without a
// pose.
bool mayStrike(const MobPtr& mob);  // it is there, lives and can be attacked
bool isReady(const Skill& skill);   // may be chosen, has rested, and there is KI for it
// The ready one with the longest rest. In each pair, the first one is better than the second in any case.
Skill* chooseSkill(std::initializer_list<std::pair<int, int>> betterOnes = {});
void endRechargeWhenFull();  // nothing else ends it
// With the current skill, at its cost.
void strike(const MobPtr& mob);
void strike(const CharPtr& other);
