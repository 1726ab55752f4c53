#pragma once

#include <cstdint>

#include "practice/character.h"

namespace practice {

struct Hero;
class World;

// Strong strangers. Every ten minutes or so one turns up outside the villages, and everybody hears of it. It
// waits until somebody beats it, and fights whoever strikes it.
class Bosses {
 public:
  void tick(World& world);
  void appear(World& world);
  static void fall(World& world, const Hero& boss, Hero& winner);

 private:
  Character character_;  // of the one that is there
  int64_t nextAt_ = 0;   // by the world's clock
};

}  // namespace practice
