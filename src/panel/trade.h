#pragma once

#include <vector>

#include "base/client.h"
#include "world/pointers.h"

// What one side gives.
struct Offer {
  std::vector<ItemPtr> items;
  int money = 0;
  bool locked = false;
};

// The trade with another player that is going on.
struct Trade {
  static Trade& instance() { return perLogin<Trade>(); }

  CharPtr person;  // the other player
  Offer own, partner;
  bool accepted = false;  // by the player: nothing is taken back any more
};
