#include "world/hud/name_labels.h"

#include <algorithm>
#include <cstdlib>

#include "graphics/canvas.h"

int NameLabels::place(const Canvas& g, int left, int y, int width) {
  constexpr int lineHeight = 10;
  const int originX = g.getTranslateX(), originY = g.getTranslateY();
  Label label{left + originX, y + originY, width};
  const auto isCovered = [&](const Label& other) {
    return std::abs(other.y - label.y) < lineHeight && other.left < label.left + label.width &&
           label.left < other.left + other.width;
  };
  for (auto other = std::ranges::find_if(taken_, isCovered); other != taken_.end();
       other = std::ranges::find_if(taken_, isCovered)) {
    label.y = other->y - lineHeight;
  }
  taken_.push_back(label);
  return label.y - originY;
}
