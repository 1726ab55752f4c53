#pragma once

// Whom a character fights by itself, as the messages and invitations name it.
struct FightMode {
  enum : int {
    PEACE = 0,
    BRAWL = 1,  // all who are in this mode
    DUEL = 3,
    TRAINING = 4,   // a duel that shows no damage
    EVERYBODY = 5,  // as bosses do
  };
};
