#pragma once

#include <list>

#include "practice/world.h"

// The trader's market, where players sell to each other for gold bars or gems.
namespace practice {

class Game;

struct Listing {
  int32_t seller;  // character id; 0: the people of the market, whose things never run out
  Thing thing;
  bool forGems;  // else for gold bars
  int price;
  bool sold = false;  // the money waits for the seller
  Millis since = 0;
  int id = 0;
};

class Market {
 public:
  Market();  // with what the people there offer

  const std::list<Listing>& all() const { return listings_; }
  std::list<Listing>& all() { return listings_; }
  Listing* find(int id);
  void add(Listing listing);  // on top
  void moveToTop(const Listing& listing);

 private:
  std::list<Listing> listings_;
  int lastId_ = 0;
};

void openMarket(World& world, Hero& hero);
void visitMarket(Visitor& visitor, const Request& request);
void buyFromPlayers(Game& game);  // so that nobody waits long for a buyer

}  // namespace practice
