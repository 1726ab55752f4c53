#pragma once

#include <string>
#include <string_view>

class Canvas;
class TextFont;

// A one-line box; a text too long for it runs through. One text runs in each font. The clip stays on the box.
class MarqueeText {
 public:
  static void reset();  // all start from the beginning
  static void update();
  static void paint(Canvas& g, std::string_view text, int x, int y, int w, int h, const TextFont& font);
};
