#pragma once

#include <vector>

#include "world/pointers.h"

// What a character points at: the own one at one thing, another at whom it attacks.
struct Focus {
  Weak<Mob> mob;
  Weak<NpcChar> npc;
  Weak<Char> character;
  Weak<GroundItem> item;
  std::vector<Weak<MapTarget>> candidates;  // of the last cycle
  int pause = 0;                            // steps until it moves by itself again

  void clear();                       // an open talk goes on
  MapTargetPtr attackTarget() const;  // the mob, else the player
};
