#pragma once

#include <string_view>

#include "practice/world.h"

// Characters that the computer plays: they wander about, greet and answer.
namespace practice {

std::vector<Character> residents();

void think(World& world, Hero& resident);
void answerChat(World& world, const Hero& speaker, const std::string& text);

}  // namespace practice
