#pragma once

// What a player does with a thing. The server may ask whether that is meant; a yes has a step of its own.
struct ItemStep {
  enum : int { USE = 0, DROP = 1, SURELY_DROP = 2, SURELY_USE = 3 };
};

// Where it is.
struct ItemStore {
  enum : int { WORN = 0, BAG = 1, BOX = 2 };
};

// Where it goes.
struct ItemMove {
  enum : int {
    BOX_TO_BAG = 0,
    BAG_TO_BOX = 1,
    WORN_TO_BOX = 3,
    BAG_TO_WORN = 4,
    WORN_TO_BAG = 5,
    BAG_TO_DISCIPLE = 6,
    DISCIPLE_TO_BAG = 7,
    BAG_TO_PARTNER = 8,
    PARTNER_TO_BAG = 9
  };
};
