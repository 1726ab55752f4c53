#pragma once

#include <string>

namespace engine {

// The name under which the game knows a key; "" for keys it never hears of. The row of digits is one on every
// keyboard, whatever else its keys write (`scancode` tells them).
std::string keyName(int sdlKey, int scancode = 0);
bool isKeyName(const std::string& name);

}  // namespace engine
