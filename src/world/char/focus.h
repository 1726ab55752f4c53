#pragma once

#include <vector>

#include "world/pointers.h"

// What a character points at. The player points at one thing; other characters have whom they attack here.
struct Focus {
  Weak<Mob> mob;
  Weak<NpcChar> npc;
  Weak<Char> character;
  Weak<GroundItem> item;
  std::vector<Weak<MapTarget>> candidates;  // of the last cycle
  int pause = 0;                            // steps until it moves by itself again

  void clear();                         // doesn't close an open talk
  void set(const MapTargetPtr& thing);  // and nothing else
  MapTargetPtr attackTarget() const;    // the mob, else the player
  void dropAttackTarget();
};
