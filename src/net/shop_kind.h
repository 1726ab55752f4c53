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

// How a player takes what a shop offers. Gifts have steps of their own.
struct Purchase {
  enum : int { FOR_GOLD = 0, FOR_GEMS = 1, AT_ITS_PRICE = 3 };
  enum : int { TAKE_GIFT = 0, DELETE_GIFT = 1, TAKE_ALL_GIFTS = 2 };
};
