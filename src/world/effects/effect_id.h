#pragma once

// The effects that the client plays by itself, by the folder of their sprites.
struct EffectId {
  enum : int {
    BLAST = 18,
    DUST = 19,
    RAYS = 20,
    STARBURST = 21,
    DARK_SMOKE = 22,
    LIGHT_RING = 23,
    ROPE = 32,
    SHIELD = 33,
    FUSION = 34,
    OTHER_FUSION = 38,
    FLASH = 39,
    SLEEP = 41,
    WAVE = 103,
    BUBBLE = 105,
    LIGHT_PILLAR = 107
  };
};
