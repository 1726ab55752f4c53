#pragma once

#include <string>

// What everybody may know of a clan.
struct Clan {
  int id = 0;
  int iconId = 0;
  std::string name, slogan;
  int foundedDate = 0;
  std::string power;
  int memberCount = 0, maxMembers = 50;
  std::string leaderName;
  int level = 0;
  int capsules = 0;
};
