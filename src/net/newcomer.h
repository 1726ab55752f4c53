#pragma once

#include <array>

// What a player may choose who registers and makes a character.
struct Newcomer {
  static constexpr int SHORTEST_ACCOUNT = 5, SHORTEST_NAME = 5, LONGEST_NAME = 15;  // characters
  // By race.
  static constexpr std::array<std::array<int, 3>, 3> HEADS = {{{64, 30, 31}, {9, 29, 32}, {6, 27, 28}}};
};
