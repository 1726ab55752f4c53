#pragma once

#include <string_view>
#include <vector>

#include "practice/talk.h"

namespace practice {

constexpr int OWN_STATION = -1;  // of the passenger's people

// Somebody who takes people to another map. `entries` says what to choose for it, in his menu and in the one
// behind it; clients know these numbers.
struct Route {
  int from, npc;
  std::vector<int> entries;
  int to;
  std::string_view caption = "";  // empty: the name of the map
};
const std::vector<Route>& routes();

// Puts a person's routes into what he offers, each at its place.
void offerRoutes(std::vector<Choice>& menu, int map, int npc);

}  // namespace practice
