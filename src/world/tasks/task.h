#pragma once

#include <string>
#include <vector>

// What the player has to do next.
struct Task {
  struct Step {
    std::string name;  // "" for one that is not told
    std::string hint;
    int npc = 0, map = -1;  // where it leads: an NPC's template, a map
    int count = -1;         // how many it asks for, -1 for none
  };

  int taskId = 0;  // TaskId has names for some
  int step = 0;    // the current one
  int count = 0;   // done of it
  std::string name, detail;
  std::vector<Step> steps;
};
