#pragma once

// What a shop offers, and for what.
struct ShopKind {
  enum : int {
    PLAIN = 0,
    TEACHING = 1,  // for potential
    MARKET = 2,    // what players sell
    BARTER = 3,    // for other things
    GIFTS = 4,
    STACKS = 8
  };
};
