#pragma once

#include <array>
#include <vector>

#include "practice/data/looks.h"

// What moves when somebody strikes: short picture sequences, arrows, flying shots and skill animations.
namespace practice {

using Frames = std::vector<PlacedImage>;
const std::vector<Frames>& effectAnimations();  // clients count them from 1

const std::vector<std::array<int, 3>>& arrows();  // pictures: level, slanted, diagonal

struct Shot {
  int subSteps, speed, sparkChance;
  std::vector<int> trail, glow, sparks;
  std::vector<std::array<int, 3>> heads;  // one row per step; level, slanted, diagonal
};
const std::vector<Shot>& shots();

struct SkillFrame {
  int pose;
  int effect = 0, effectDx = 0, effectDy = 0;
  int throws = 0, throwDx = 0, throwDy = 0;  // 1 to 99: arrow, from 100: shot
};
struct SkillMotion {
  int id;
  int hitEffect;
  std::vector<SkillFrame> ground, air;
};
std::vector<SkillMotion> skillMotions();

}  // namespace practice
