#pragma once

#include <cstdint>
#include <utility>
#include <vector>

namespace practice {

struct Hero;
struct Request;
struct Visitor;
class World;

// What somebody gives in a trade.
struct Offer {
  int32_t with = 0;                         // character id; 0: no trade
  int32_t invited = 0;                      // whom this player would like to trade with
  std::vector<std::pair<int, int>> things;  // place in the bag, quantity
  int gold = 0;
  bool locked = false, accepted = false;
};

void trade(Visitor& visitor, const Request& request);
void endTrade(World& world, Hero& hero);  // nothing changes hands
void answerTrades(World& world);          // the computer's characters, after a moment

}  // namespace practice
