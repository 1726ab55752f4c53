#pragma once

// People and things of the maps that client and server know by the number of their kind.
struct NpcId {
  enum : int {
    CHEST = 3,
    BEAN_TREE = 4,
    TUTOR = 5,  // explains the game; in a lesson it is the number of the speaker, too
    ZONE_SIGN = 6,
    TRADER = 16,
    WHEEL_KEEPER = 19,
    CRYSTAL_SMITH = 21,
    FIREWORK_SIGN = 50,
    COUNTDOWN_SIGN = 51
  };
};
