#pragma once

#include "practice/world.h"

namespace practice {

void openCapsule(Hero& hero, int item);  // shows where it can take its owner
void chooseDestination(Visitor& visitor, const Request& request);

}  // namespace practice
