#pragma once

#include <cstdint>
#include <vector>

struct SkillPoses {
  std::vector<int> opening, loop, closing;  // body frames
};

// The poses of a special skill, in place of whatever the character would do.
struct SkillScript {
  enum Phase { OPENING, LOOP, CLOSING };

  bool isPlaying = false;
  bool isInAir = false;
  int skillId = 0;
  Phase phase = OPENING;
  int step = 0;  // of the phase
  int64_t loopEndsAt = 0, deadline = 0;
  const SkillPoses* poses = nullptr;

  void enter(Phase next) {
    phase = next;
    step = 0;
  }
};
