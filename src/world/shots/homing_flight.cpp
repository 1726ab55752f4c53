/*
 * Steers a flying thing toward an aim and paints its head, trail and sparks. In each update the
 * caller repeats leaveTrail() and moveToward() as often as movesPerUpdate() says, then calls
 * ageTrail() once. The style is kept by reference and must outlive the flight.
 */
#include "world/shots/homing_flight.h"

#include <algorithm>
#include <cstdlib>

#include "base/game_util.h"
#include "graphics/anchor.h"
#include "graphics/small_image_table.h"
#include "ui/game_canvas.h"
#include "world/shots/arrow.h"
#include "world/shots/dart_template.h"

HomingFlight::HomingFlight(const DartTemplate& style, int x, int y)
    : x(x), y(y), style_(style), speed_(style.startSpeed) {}

void HomingFlight::aimAt(int targetX, int targetY) { angle = GameUtil::angle(targetX - x, targetY - y); }

int HomingFlight::movesPerUpdate() const { return std::max(1, style_.subSteps); }

void HomingFlight::leaveTrail() {
  if (!style_.trailImages.empty()) trail_.push_back({x, y});
}

void HomingFlight::moveToward(int dx, int dy) {
  constexpr int fullSpeed = 8192, gain = 1024;
  turnToward(dx, dy);
  if (speed_ < fullSpeed) speed_ += gain;
  // The speed is in 1/1024 pixel, so full speed makes 8 pixels a move. The raw dx joins in the
  // same unit and adds only a little: 100 pixels of way give less than a tenth of a pixel.
  x += (dx + (speed_ * GameUtil::cos(angle) >> 10)) >> 10;
  y += (dy + (speed_ * GameUtil::sin(angle) >> 10)) >> 10;
}

// An aim that lies close by but behind is passed first; the flight comes back to it.
void HomingFlight::turnToward(int dx, int dy) {
  constexpr int nearDistance = 64, turn = 15;
  const int wanted = GameUtil::angle(dx, dy), off = wanted - angle;
  // Widened before multiplying, so that the squares of long ways can't overflow an int.
  const bool isFar = int64_t{dx} * dx + int64_t{dy} * dy > nearDistance * nearDistance;
  if (std::abs(off) >= 90 && !isFar) return;
  if (std::abs(off) < turn) {
    angle = wanted;
  } else {
    // Takes the shorter way round across 0: from 350 to 10, off is -340, so the angle grows by 15
    // to 365, which is 5 after normalizing.
    const bool clockwise = (off >= 0 && off < 180) || off < -180;
    angle = GameUtil::normalizeAngle(angle + (clockwise ? turn : -turn));
  }
}

void HomingFlight::ageTrail() {
  for (TrailPoint& point : trail_) point.age++;
  const int last = static_cast<int>(style_.trailImages.size());
  // A point lives as many updates as there are trail images: with 4 images it shows ages 0 to 3
  // and goes at 4.
  std::erase_if(trail_, [&](const TrailPoint& point) { return point.age >= last; });
}

void HomingFlight::paint(Canvas& g) const {
  // New points join at the end, so this half is the younger one, next to the head. It is painted
  // first and the head covers it.
  for (size_t i = trail_.size() / 2; i < trail_.size(); i++) paintPoint(g, style_.oldTrailImages, trail_[i]);
  paintHead(g, style_.headImages);
  for (const TrailPoint& point : trail_) paintPoint(g, style_.trailImages, point);
  paintHead(g, style_.headImages2);
  const auto& sparks = GameCanvas::instance().gameTick % 2 == 1 ? style_.sparkImages2 : style_.sparkImages;
  for (const TrailPoint& point : trail_) {
    // Drawn by lot at each paint, so the sparks flicker.
    if (GameUtil::randomBelow(100) < style_.sparkChance) paintPoint(g, sparks, point);
  }
}

void HomingFlight::paintPoint(Canvas& g, const std::vector<int16_t>& images, const TrailPoint& point) {
  // The other lists may be shorter than trailImages, which alone decides how long a point lives.
  if (point.age >= static_cast<int>(images.size())) return;
  SmallImageTable::paint(g, images[point.age], point.x, point.y, 0, Anchor::CENTER);
}

void HomingFlight::paintHead(Canvas& g, const std::vector<std::vector<int16_t>>& images) const {
  if (images.empty()) return;
  const auto& row = images[GameCanvas::instance().gameTick % images.size()];
  // The flight's angle grows downwards, while directions count anticlockwise: 90, straight down,
  // becomes 270 and so direction 12.
  const int direction = Arrow::directionOf(360 - angle);
  const size_t column = Arrow::imageOf(direction);
  if (column < row.size()) {
    SmallImageTable::paint(g, row[column], x, y, Arrow::transformOf(direction), Anchor::CENTER);
  }
}
