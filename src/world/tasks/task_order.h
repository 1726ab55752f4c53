#pragma once

#include <string>

// A side order: kill or catch a number of mobs.
struct TaskOrder {
  int id = 0;  // 0: kill; any other: catch
  int progress = 0, target = 0;
  std::string name, description;
  int mobTemplateId = 0;
};
