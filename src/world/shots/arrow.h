#pragma once

#include "world/pointers.h"

class Canvas;
struct ArrowStyle;

// A short-range shot. It chases the target of whoever shot it and lands that attack.
class Arrow {
 public:
  Arrow(const CharPtr& caster, const ArrowStyle& style, int x, int y);

  void update();
  void paint(Canvas& g) const;

  // One of 16 directions, counted anticlockwise from the right, and the picture that shows it.
  static int directionOf(int angle);
  static int imageOf(int direction);      // 0 axis, 1 beside an axis, 2 diagonal
  static int transformOf(int direction);  // for Canvas::drawRegion

  int life = 10;  // updates left
  int ax = 0, ay = 0;
  int targetX = 0, targetY = 0;

 private:
  void finish(Char& caster);

  int fracX_ = 0, fracY_ = 0;  // sixteenths of a pixel carried over
  Weak<Char> caster_;
  const ArrowStyle& style_;
};
