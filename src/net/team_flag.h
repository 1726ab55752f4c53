#pragma once

// The flags under which characters fight each other.
struct TeamFlag {
  enum : int { NONE = 0, AGAINST_ALL = 8 };

  static constexpr bool areFoes(int one, int other) {
    const bool isOpenToAll = one == AGAINST_ALL || other == AGAINST_ALL;
    return one != NONE && other != NONE && (isOpenToAll || one != other);
  }
};

// What a player asks about them, and what the server answers.
struct FlagStep {
  enum : int { LIST = 0, WEAR = 1, PICTURE = 2 };
};
