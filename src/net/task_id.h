#pragma once

// The tasks of the player that change more than his reward.
struct TaskId {
  enum : int {
    FIRST_LESSON = 0,  // the client itself leads through it
    SKILLS = 2,        // from this task on the player has more than one skill,
    COMPANY = 2,       // may trade and make friends,
    FLIGHT = 3,        // flies,
    TOP_UP = 11,
    CLANS = 12,
    DUELS = 14,
    FAR_COAST = 31
  };
};
