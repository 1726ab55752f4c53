#pragma once

#include <cstdint>

#include "base/client.h"

// Strikes whatever is in focus and in reach, twice a second.
class AutoAttack {
 public:
  static AutoAttack& instance() { return perClient<AutoAttack>(); }

  void tick();

 private:
  int64_t lastAt_ = 0;
};
