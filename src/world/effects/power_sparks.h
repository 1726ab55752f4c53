#pragma once

#include "net/anim_id.h"

// What glows around the strong, by race.
struct PowerSpark {
  int effectId, everyTicks;
};
inline constexpr PowerSpark POWER_SPARKS[]{
    {AnimId::SPARKLE, 25}, {AnimId::LEAF_SPARKS, 4}, {AnimId::GEAR_SPARKS, 7}};
