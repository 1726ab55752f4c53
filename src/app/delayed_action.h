#pragma once

#include <cstdint>

#include "base/client.h"

// One action of the world screen that happens after a while.
class DelayedAction {
 public:
  static DelayedAction& getInstance() { return perClient<DelayedAction>(); }

  void arm(int actionId, int64_t delayMillis);  // takes the place of an earlier one
  void poll();                                  // every step

 private:
  int actionId_ = 0;
  int64_t dueTime_ = 0;
  bool armed_ = false;
};
