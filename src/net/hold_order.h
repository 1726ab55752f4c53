#pragma once

// What a skill does to somebody for a while, as the server tells it: the order, who it is about, and the
// state.
struct HoldOrder {
  enum : int { END = 0, START = 1, END_ALL = 2 };
  enum : int { ON_CHARACTER = 0, ON_MOB = 1 };
  enum : int { TIED = 32, SHIELDED = 33, FLASHING = 39, DAZED = 40, ASLEEP = 41, BLOCKED = 42 };
};
