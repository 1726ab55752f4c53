#pragma once

#include <string>
#include <vector>

#include "ui/touch_scroller.h"

class Canvas;
class TextFont;

// Centred lines in a box of a dialog or form. What does not fit scrolls by finger and by the up and down
// keys.
class TextView {
 public:
  void show(std::vector<std::string> lines, const TextFont& font, int lineHeight, int x, int y, int width,
            int height);
  void update();                // once per step while it takes input
  void paint(Canvas& g) const;  // may leave a clip
  int top() const { return scroller_.viewY; }

 private:
  bool scrolls() const { return scroller_.maxY > 0; }

  std::vector<std::string> lines_;
  const TextFont* font_ = nullptr;
  TouchScroller scroller_;
};
