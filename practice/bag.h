#pragma once

#include <string>

#include "practice/world.h"

namespace practice {

// Puts a thing into the bag, onto an equal stack where there is one; false when the bag is full.
bool putIntoBag(Character& who, const Thing& thing);

std::string countedName(const Thing& thing);  // "50 Đá mài", but "Găng vải"

// After a change of clothes: everybody sees it, the wearer's points follow.
void showClothes(Hero& hero);

void useItem(Visitor& visitor, const Request& request);
void moveItem(Visitor& visitor, const Request& request);
void refuseCode(Visitor& visitor, const Request& request);

void raisePoints(Visitor& visitor, const Request& request);
void saveSkillSlots(Visitor& visitor, const Request& request);

}  // namespace practice
