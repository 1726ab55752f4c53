#pragma once

#include "practice/world.h"

// Whoever carries a flag may be fought by everybody with another one.
namespace practice {

void handleFlags(Visitor& visitor, const Request& request);
bool areFoes(const Hero& one, const Hero& other);  // by their flags; bosses are everybody's

// What characters carry on their backs; none of it is drawn yet.
void sendBackPart(Visitor& visitor, const Request& request);

}  // namespace practice
