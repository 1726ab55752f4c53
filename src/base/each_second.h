#pragma once

#include <cstdint>

#include "base/clock.h"

// For what goes on once a second, and for countdowns.
struct EachSecond {
  int64_t since = Clock::currentTimeMillis();  // when the last one had passed

  void start() { since = Clock::currentTimeMillis(); }
  int take() {  // how many have passed since the last time; more than one when the machine has slept
    const int64_t seconds = (Clock::currentTimeMillis() - since) / 1000;
    since += seconds * 1000;
    return static_cast<int>(seconds);
  }
};
