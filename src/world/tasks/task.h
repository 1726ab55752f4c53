#pragma once

#include <string>
#include <vector>

// What the player has to do next.
struct Task {
  // The task with which something begins.
  enum : int { SKILLS = 2, COMPANY = 2, FLIGHT = 3, CLANS = 12, DUELS = 14 };

  int taskId = 0;
  int step = 0;
  std::string name, detail;
  std::vector<std::string> subNames;     // the steps; "" for one that is not told
  std::vector<int> counts;               // how many each step asks for, -1 for none
  int count = 0;                         // done of the current step
  std::vector<std::string> contentInfo;  // a hint for each step
  std::vector<int> npcs, maps;           // where each step leads: an NPC's template, a map
};
