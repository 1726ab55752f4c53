#pragma once

#include <array>
#include <vector>

namespace practice {

struct Character;
struct Hero;
struct Request;
struct Visitor;

// The book of cards: one for every kind of mob. Its card grows with the number that somebody has beaten.
std::vector<std::array<int, 2>> cardOptions(const Character& character);  // option id, value

void countKill(Hero& hero, int mobTemplate);
void openCards(Visitor& visitor, const Request& request);

}  // namespace practice
