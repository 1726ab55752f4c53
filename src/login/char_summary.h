#pragma once

#include <cstdint>
#include <string>

// One character of the account, as the selection screen lists it.
struct CharSummary {
  int charId = 0;
  std::string name;
  int headPart = 0, bodyPart = 0, legPart = 0;  // body parts of the world's table
  int64_t power = 0;
  int race = 0;  // 0 to 2
};
