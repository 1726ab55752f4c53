#pragma once

// Skills that client and server know by the number of their template.
struct SkillId {
  enum : int {
    STAFF = 0,
    WAVE_EARTH = 1,
    WHIP = 2,
    WAVE_OLVREN = 3,
    WAVE_TEKKAR = 5,
    FLASH = 6,
    HEAL = 7,
    RECHARGE = 8,
    LAST_STAND = 9,
    SPHERE = 10,
    BEAM = 11,
    SUMMON = 12,
    TRANSFORM = 13,
    EXPLOSION = 14,
    DRAGONFLIES = 17,
    CANDY = 18,
    SHIELD = 19,
    WIND_STEP = 20,
    WHISTLE = 21,
    LULLABY = 22,
    CHAINS = 23,
    DAWN = 24,
    SEEDS = 25,
    STEAM_BALL = 26
  };
};
