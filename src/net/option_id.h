#pragma once

// The options of items that mean more than their text.
struct OptionId {
  enum : int {
    DAMAGE = 0,
    HP = 6,
    KI = 7,
    CRITICAL = 14,
    HP_THOUSANDS = 22,
    KI_THOUSANDS = 23,
    GRADE = 41,  // how often the thing was improved
    DEFENSE = 47,
    HP_AND_KI = 48,
    UPGRADE = 72,
    SOLD_FOR_GEMS = 87,  // on the players' market
    STARS = 102,
    STAR_PLACES = 107
  };
};
