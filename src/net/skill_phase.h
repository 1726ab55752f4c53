#pragma once

// How far a skill is that does more than strike: the player reports it, and the server tells everybody.
struct SkillPhase {
  enum : int {
    FLASH = 0,
    RECHARGE = 1,
    RECHARGE_PAYS = 2,
    RECHARGE_ENDS = 3,
    CHARGE = 4,
    CHARGE_ENDS = 5,
    POSE = 6,
    HEAT = 7,
    RELEASE = 8,
    SHIELD = 9,
    WHISTLE = 10,
    AIM = 20,
    FLY = 21
  };
};
