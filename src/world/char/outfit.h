#pragma once

class Canvas;

// The parts that a figure is put together from, by their numbers.
struct Outfit {
  int head = 0, body = 0, leg = 0;
  int back = -1;  // below 0 none, above 200 an effect is attached

  bool hasBackItem() const;
  void change(const Outfit& parts);  // -1 leaves a part as it is
  void completeFor(int race);        // its clothes take the place of a body and legs of -1
  // Head, legs and body; (x, y) are the feet.
  void paint(Canvas& g, int x, int y, int direction, int frame) const;
};
