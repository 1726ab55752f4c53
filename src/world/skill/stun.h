#pragma once

#include <cstdint>

// Whom a skill has stunned does nothing for some seconds.
struct Stun {
  bool isOn = false;
  int seconds = 0;     // that are left
  int64_t tickAt = 0;  // when the last one passed

  void start(int forSeconds);
  bool countDown();  // true when the last second has passed
};
