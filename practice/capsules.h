#pragma once

#include "practice/world.h"

namespace practice {

constexpr int CAPSULE = 193, LASTING_CAPSULE = 194;  // item templates

void openCapsule(Hero& hero, int item);  // shows where it can take its owner
void chooseDestination(Visitor& visitor, const Request& request);

}  // namespace practice
