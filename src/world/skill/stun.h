#pragma once

#include "base/each_second.h"

// Whom a skill has stunned does nothing for some seconds.
struct Stun {
  bool isOn = false;
  int seconds = 0;  // that are left
  EachSecond second;

  void start(int forSeconds) {
    isOn = true;
    seconds = forSeconds;
    second.start();
  }
  bool countDown() { return (seconds -= second.take()) < 0; }  // true when the last one has passed
};
