#pragma once

#include <cstdint>
#include <vector>

// Look and speed of one kind of dart, from the record "VT_dart".
struct DartTemplate {
  int id = 0;
  int subSteps = 0;                     // moves per update
  int startSpeed = 0;                   // 1/1024 pixel per move
  int sparkChance = 0;                  // percent
  std::vector<int16_t> trailImages;     // small images by the age of a trail point
  std::vector<int16_t> oldTrailImages;  // under the head
  std::vector<int16_t> sparkImages, sparkImages2;
  std::vector<std::vector<int16_t>> headImages, headImages2;  // one row a step, one image a direction
};
