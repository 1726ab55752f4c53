/*
 * Keeps the names of one frame apart by remembering their places in screen coordinates, so that
 * callers with different canvas translations can be compared. Boxes are measured against the names
 * placed so far, so names have to come first.
 */
#include "world/hud/name_labels.h"

#include <algorithm>
#include <cstdlib>

#include "graphics/canvas.h"

namespace {
constexpr int lineHeight = 10;
}

int NameLabels::place(const Canvas& g, int left, int y, int width) {
  const int originX = g.getTranslateX(), originY = g.getTranslateY();
  Label label{left + originX, y + originY, width};
  const auto isCovered = [&](const Label& other) {
    return std::abs(other.y - label.y) < lineHeight && other.left < label.left + label.width &&
           label.left < other.left + other.width;
  };
  for (auto other = std::ranges::find_if(taken_, isCovered); other != taken_.end();
       other = std::ranges::find_if(taken_, isCovered)) {
    // Each move goes strictly upwards, so the loop ends: a label at 100 that meets one at 95 goes
    // to 85 and is checked against all of them again.
    label.y = other->y - lineHeight;
  }
  taken_.push_back(label);
  return label.y - originY;
}

int NameLabels::riseOf(const Canvas& g, int left, int top, int width, int height) const {
  constexpr int most = 2 * lineHeight;
  const int screenLeft = left + g.getTranslateX(), bottom = top + g.getTranslateY() + height;
  int rise = 0;
  for (const Label& label : taken_) {
    const bool isBeside = label.left >= screenLeft + width || label.left + label.width <= screenLeft;
    const bool isCovered = label.y < bottom && label.y + lineHeight > bottom - height;
    // The box's bottom has to reach the top of the highest name it covers: bottom 100 and a name
    // at 88 make a rise of 12.
    if (!isBeside && isCovered) rise = std::max(rise, bottom - label.y);
  }
  return rise <= most ? rise : 0;
}
