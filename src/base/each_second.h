#pragma once

#include <cstdint>

#include "base/clock.h"

// For what goes on once a second.
struct EachSecond {
  int64_t since = 0;  // when the last one had passed

  void start() { since = Clock::currentTimeMillis(); }
  bool take() {  // true when one has passed: the next one begins
    const int64_t now = Clock::currentTimeMillis();
    if (now - since <= 999) return false;
    since = now;
    return true;
  }
};
