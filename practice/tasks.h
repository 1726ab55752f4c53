#pragma once

#include "practice/world.h"

// What the elders ask for, one task after the other.
namespace practice {

struct TaskStep {
  enum Kind { TALK, KILL, COLLECT } kind;
  std::array<int, 3> target;  // NPC, mob or item, by race
  std::array<int, 3> map;
  int count;
  std::string_view name, hint;
};

struct Task {
  int id;
  std::string_view name, details;
  std::vector<TaskStep> steps;
  int power, gold;  // the reward
};
const std::vector<Task>& tasks();

void reward(Hero& hero, int power, int gold);  // and says what it was
Packet describeTask(const Character& character);
// Something happened that a task may wait for; true when a talk belonged to it.
bool advanceTask(Hero& hero, TaskStep::Kind kind, int target);

}  // namespace practice
