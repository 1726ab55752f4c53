#pragma once

// How a kind of mob moves.
struct MobMove {
  enum : int { STANDS = 0, WALKS = 1, FLIES = 4, FLIES_AND_SETTLES = 5 };  // 2 and 3 walk, too
};
