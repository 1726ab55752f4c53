#pragma once

// The short animations that the client plays by itself, by their number in the server's table.
struct AnimId {
  enum : int {
    SPARKS = 1,
    HURT = 8,
    MEAL = 11,  // with MEAL_SPARKLE
    COMPANION_FLASH = 55,
    LESSON = 58,
    PUFF = 60,
    LESSON_DONE = 63,
    GLOW = 70,
    THAW = 77,
    HIT = 80,
    SHOT_LANDS = 81,
    CRASH = 92,
    FALLING_BEAN = 98,
    TASK = 99,
    BOSS_HIT = 102,
    MEAL_SPARKLE = 104,
    NEW_LIFE = 109,
    FLIGHT_TRAIL = 111,
    DIZZY_STARS = 113,
    SPARKLE = 114,
    GEAR_SPARKS = 131,
    LEAF_SPARKS = 132,
    GOAL = 134,  // where the player goes
    FOE = 135,
    FRIEND = 136,
    SPHERE = 153,
    CHARGE = 154,
    BOSS_SMOKE = 167,
    TELEPORT = 173
  };
};
