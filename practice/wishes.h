#pragma once

#include <string>

#include "practice/world.h"

namespace practice {

// Chat lines that begin with "!" change the game for whoever writes them, to try things quickly:
//   !hp 1    !power 50000    !gold 900    !item 18 5    !map 24    !task 3    !auto 1    !creature 1
// False when the line is no wish.
bool grantWish(World& world, Hero& hero, const std::string& line);

}  // namespace practice
