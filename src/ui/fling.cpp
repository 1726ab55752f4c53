/*
 * Turns finger positions into list offsets: press and drag track the finger, release picks a flick
 * speed, and update wears it down while `shown` glides to `target`.
 */
#include "ui/fling.h"

#include <algorithm>
#include <cstdlib>

#include "base/glide.h"

void Fling::press(int pos) {
  recent_.fill(pos);
  steps_ = 0;
  // Read before the speed is zeroed, or no press would count as a stop.
  hasStopped_ = isRunning();
  speed_ = 0;
}

void Fling::drag(int pos, List list) {
  const int moved = pos - recent_[0];
  recent_ = {pos, recent_[0], recent_[1]};
  steps_++;
  list.target = std::clamp(list.target - moved, 0, list.max);
  const bool isPastEnd = list.shown < 0 || list.shown > list.max;
  list.shown -= isPastEnd ? moved / 2 : moved;
}

bool Fling::release(int pos, bool isClick, List list) {
  constexpr int least = 10, fast = 1000;
  list.target = std::clamp(list.shown, 0, list.max);
  if (hasStopped_) return false;
  if (isClick) return true;
  // A list pulled beyond an end gets no flick, as its clamped target differs from `shown`.
  const int flick = list.shown == list.target ? pos - recent_[flickSteps_] : 0;
  speed_ = flick > least ? -fast : flick < -least ? fast : 0;
  return false;
}

void Fling::update(List list) {
  if (isRunning()) {
    // Speed 1000 moves 10 pixels, then 9, then 8.
    const int wanted = list.target + speed_ / 100;
    list.target = std::clamp(wanted, 0, list.max);
    if (list.target == wanted) list.shown = wanted;
    speed_ = speed_ * 9 / 10;
    if (std::abs(speed_) < 100) speed_ = 0;
  }
  glide(list.shown, list.target, fraction_);
}
