#pragma once

// What glows around the strong, by race.
struct PowerSpark {
  int effectId, everyTicks;
};
inline constexpr PowerSpark POWER_SPARKS[]{{114, 25}, {132, 4}, {131, 7}};
