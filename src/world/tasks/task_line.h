#pragma once

#include <string>

// One line of the own character's list of tasks that earn gems.
struct TaskLine {
  std::string title;  // with its number in front
  std::string description;
  int reward = 0;
  bool done = false;
  bool rewardTaken = false;
};
