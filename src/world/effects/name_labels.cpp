/*
 * Finds free places for names and speech boxes by moving later ones above those already placed.
 * Names and boxes are kept in separate lists, both in screen coordinates, so that callers with
 * different canvas translations can be compared. Places depend on the order of the calls, and
 * clear empties both lists.
 */
#include "world/effects/name_labels.h"

#include <algorithm>
#include <cstdlib>

#include "graphics/canvas.h"

namespace {
constexpr int LINE_HEIGHT = 10;
constexpr int UNDER_LOGO = 26;
}  // namespace

int NameLabels::place(const Canvas& g, int left, int y, int width) {
  const int originX = g.getTranslateX(), originY = g.getTranslateY();
  Label label{left + originX, y + originY, width};
  const auto isCovered = [&](const Label& other) {
    return std::abs(other.y - label.y) < LINE_HEIGHT && other.left < label.left + label.width &&
           label.left < other.left + other.width;
  };
  // A moved label may meet another one, so the search starts over. It ends because every move goes
  // higher: against a label at 50, a new one at 55 goes to 40.
  for (auto other = std::ranges::find_if(taken_, isCovered); other != taken_.end();
       other = std::ranges::find_if(taken_, isCovered)) {
    label.y = other->y - LINE_HEIGHT;
  }
  taken_.push_back(label);
  return label.y - originY;
}

int NameLabels::riseOf(const Canvas& g, int left, int top, int width, int height) const {
  constexpr int most = 2 * LINE_HEIGHT;
  const int screenLeft = left + g.getTranslateX(), bottom = top + g.getTranslateY() + height;
  int rise = 0;
  for (const Label& label : taken_) {
    const bool isBeside = label.left >= screenLeft + width || label.left + label.width <= screenLeft;
    const bool isCovered = label.y < bottom && label.y + LINE_HEIGHT > bottom - height;
    // A box with its bottom at 100 over a label at 85 has to rise 15. Labels it would meet on the
    // way up aren't looked at.
    if (!isBeside && isCovered) rise = std::max(rise, bottom - label.y);
  }
  return rise <= most ? rise : 0;
}

int NameLabels::placeBox(const void* owner, const Canvas& g, int left, int top, int width, int height) {
  // Taken out first, or the box would have to give way to its own earlier place.
  std::erase_if(boxes_, [owner](const Box& other) { return other.owner == owner; });
  Box box{owner, left + g.getTranslateX(), top + g.getTranslateY(), width, height};
  const int usualTop = box.top;
  const auto isCovered = [&box](const Box& other) {
    return other.left < box.left + box.width && box.left < other.left + other.width &&
           other.top < box.top + box.height && box.top < other.top + other.height;
  };
  for (auto other = std::ranges::find_if(boxes_, isCovered); other != boxes_.end();
       other = std::ranges::find_if(boxes_, isCovered)) {
    box.top = other->top - box.height;
  }
  // Too little room above, so it goes back to its usual place and overlaps.
  if (box.top < FREE_TOP) box.top = usualTop;
  const bool isSeen = box.top + height > UNDER_LOGO;
  // The result can be negative: a box 20 high with its usual top at 30 is put at 42, which returns
  // -12.
  if (isSeen) box.top = std::max(box.top, FREE_TOP);  // it may cover the face, but not hide its first line
  boxes_.push_back(box);
  return usualTop - box.top;
}
