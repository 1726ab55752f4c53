#pragma once

#include <array>
#include <string>
#include <string_view>

#include "base/client.h"

class Canvas;

// Short texts that fly over the map: damage, gains, hints.
class FloatTexts {
 public:
  static FloatTexts& instance() { return perClient<FloatTexts>(); }

  // Colours are TextFont::Fly kinds; a negative direction rises. Without a free place the text is left out.
  void add(std::string_view text, int x, int y, int stepX, int direction, int color);
  void update();
  void paint(Canvas& g) const;

 private:
  struct Line {
    std::string text;
    int x = 0, y = 0, stepX = 0, stepY = 0;
    int gone = -1;  // how far it has come; -1 = free
    int way = 0, rested = 0, color = 0;
  };
  std::array<Line, 5> lines_;
};
