#pragma once

#include <string>

// One row of a ranking.
struct RankEntry {
  int rank = 0;
  int playerId = 0;
  int head = 0;
  int iconId = -1;  // -1: the head is painted instead
  int body = 0, leg = 0;
  std::string name;
  std::string info, info2;
};
