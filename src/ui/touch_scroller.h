#pragma once

#include "ui/fling.h"

// What a finger did to a list in this step.
struct ScrollResult {
  int index = -1;         // the item under the finger, or -1
  bool isChosen = false;  // it was tapped just now
};

// Turns the pointer into scrolling and choosing in one list or grid: drag, flick, pull beyond an end, tap.
// Paint with `scrollX` and `scrollY`; the target is where they glide to.
class TouchScroller {
 public:
  void configure(int itemCount, int itemSize, int viewX, int viewY, int viewW, int viewH, bool vertical,
                 int columns);
  void centerOn(int pos);
  void scrollBy(int pixels);     // up or down, by a key or the wheel
  ScrollResult handlePointer();  // once per step while the list takes input
  void update();                 // once per step

  int targetX = 0, targetY = 0;
  int scrollX = 0, scrollY = 0;
  int viewX = 0, viewY = 0, viewW = 0, viewH = 0;
  int maxX = 0, maxY = 0;
  int selected = 0;
  int itemSize = 0, itemCount = 0, columns = 0;
  bool vertical = true;
  bool dragging = false;

 private:
  int itemAtPointer() const;
  Fling::List list();

  Fling fling_{2};
};
