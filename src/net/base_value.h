#pragma once

#include <cstdint>

// The values of a character that points of potential raise.
struct BaseValue {
  enum : int { HP, KI, DAMAGE, ARMOUR, CRITICAL };
  enum : int { OF_PLAYER = 16, OF_DISCIPLE = 18, OF_PARTNER = 20 };  // whose it is, as requests say it

  static constexpr int DAMAGE_FACTOR = 100;  // the server may tell another

  static constexpr int gain(int value) { return value <= KI ? 20 : 1; }  // of one increase
  // What so many increases cost in points. Each makes the next one dearer; CRITICAL is raised one by one.
  static int64_t price(int value, int64_t base, int times = 1, int damageFactor = DAMAGE_FACTOR);
};
