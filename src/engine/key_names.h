#pragma once

#include <string>

namespace engine {

// The name under which the game knows a key; "" for keys it never hears of.
std::string keyName(int sdlKey);
bool isKeyName(const std::string& name);

}  // namespace engine
