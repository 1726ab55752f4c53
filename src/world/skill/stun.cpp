/*
 * Counts a stun down in steps of a second until the count falls below zero.
 */
#include "world/skill/stun.h"

#include "base/clock.h"

void Stun::start(int forSeconds) { *this = {true, forSeconds, Clock::currentTimeMillis()}; }

bool Stun::countDown() {
  const int64_t now = Clock::currentTimeMillis();
  if (now - tickAt <= 999) return false;
  tickAt = now;
  return --seconds < 0;
}
