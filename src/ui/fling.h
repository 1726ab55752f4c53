#pragma once

#include <array>

// How a list follows the finger, pulls at its ends, runs on after a flick, and glides to where it belongs.
class Fling {
 public:
  // Where it stands, and where it glides to, in pixels; `shown` leaves 0..max while it is pulled beyond an
  // end.
  struct List {
    int &shown, &target;
    int max;
  };
  explicit Fling(int flickSteps) : flickSteps_(flickSteps) {}

  void press(int pos);
  void drag(int pos, List list);                   // once per step, as long as the finger is down
  bool release(int pos, bool isClick, List list);  // true when the press chooses what is under it
  void update(List list);                          // once per step, unless the finger holds it

  bool isRunning() const { return speed_ != 0; }
  int steps() const { return steps_; }  // of the last press
  bool isLongerThan(int steps) const { return steps_ > steps && !hasStopped_; }

 private:
  int flickSteps_;               // over which a flick is measured
  std::array<int, 3> recent_{};  // where the finger was, newest first
  int steps_ = 0;
  bool hasStopped_ = false;  // that press only stops the list
  int speed_ = 0;            // hundredths of a pixel per step
  int fraction_ = 0;         // sixteenths of a pixel, carried from glide to glide
};
