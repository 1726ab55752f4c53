#pragma once

// A skill ties, shields or dazes somebody for a while: whether that begins or ends, whom it is about, and
// which of these states it is.
struct HoldOrder {
  enum : int { END = 0, START = 1, END_ALL = 2 };
  enum : int { ON_CHARACTER = 0, ON_MOB = 1 };
  enum : int { TIED = 32, SHIELDED = 33, FLASHING = 39, DAZED = 40, ASLEEP = 41, BLOCKED = 42 };
};
