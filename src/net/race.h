#pragma once

// Whose people a character belongs to.
struct Race {
  enum Number : int {
    TRAVELLER = 0,
    MARSH = 1,     // from Olvren
    TINKERER = 2,  // from Tekkar
    EVERYONE = 3   // what no people has for itself
  };

  // What one sees of who wears nothing.
  static constexpr int bareBody(int race) { return race == MARSH ? 59 : 57; }
  static constexpr int bareLegs(int race) { return race == MARSH ? 60 : 58; }
};
