#pragma once

#include <vector>

// One frame of a skill: the body's pose, up to three effects beside it, and what it throws.
struct SkillAnimFrame {
  int pose = 0;
  int effect1 = 0, effect1Dx = 0, effect1Dy = 0;  // effect ids; 0 is none
  int effect2 = 0, effect2Dx = 0, effect2Dy = 0;
  int effect3 = 0, effect3Dx = 0, effect3Dy = 0;
  int throwId = 0, throwDx = 0, throwDy = 0;  // 0 nothing, 1 to 99 an arrow, from 100 a dart
};

// How a character moves when it uses a skill, from the record "VT_skill".
struct SkillAnimation {
  int id = 0;
  int hitEffect = 0;  // effect id played on each target
  int flag = 0;
  std::vector<SkillAnimFrame> frames;     // on the ground
  std::vector<SkillAnimFrame> altFrames;  // in the air
};
