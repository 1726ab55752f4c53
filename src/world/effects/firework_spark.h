#pragma once

#include <cstdint>

class Canvas;

// One spark of a burst; its coordinates count from the bottom right corner of the screen, upward.
class FireworkSpark {
 public:
  FireworkSpark(int startX, int startY, int speed, int angle, int rgb);

  int x = 0, y = 0;
  void paint(Canvas& g);  // steps too
  void step();

 private:
  int startX_, startY_, speed_, angle_, rgb_;
  int steps_ = 0;
  int64_t lastStepAt_ = 0;
  int trailX_[2], trailY_[2];
};
