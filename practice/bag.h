#pragma once

#include "practice/world.h"

namespace practice {

// Puts a thing into the bag, onto an equal stack where there is one; false when the bag is full.
bool putIntoBag(Hero& hero, const Thing& thing);

void useItem(Visitor& visitor, const Request& request);
void moveItem(Visitor& visitor, const Request& request);

void raisePoints(Visitor& visitor, const Request& request);
void saveSkillSlots(Visitor& visitor, const Request& request);

}  // namespace practice
