/*
 * Decides which part of the map is in view and moves it. measure works out the limits from canvas,
 * map and covered corners; place jumps to a spot, while aimAt sets a target that follow approaches
 * step by step. Each of these moves ends in keepOnMap, which relies on the limits, so measure has
 * to run again when map, canvas or corners change. The remaining methods answer what is in view or
 * shift the canvas for painting.
 */
#include "world/camera.h"

#include <algorithm>
#include <array>

#include "base/client.h"
#include "graphics/canvas.h"
#include "ui/game_canvas.h"
#include "world/char/own_char.h"
#include "world/map/tile_map.h"

namespace {

constexpr int LEFT_EDGE = TileMap::TILE_SIZE;

// Goes a quarter of the way and carries the rest in sixteenths. From 0 to 10 the first step adds
// 40 sixteenths: position 2, 8 left over; the next one reaches 4. Without the carried rest, a
// distance below four pixels would never be closed. Shift and mask round down together, so it
// works for negative distances too.
void ease(int& position, int target, int& fraction) {
  fraction += (target - position) * 4;
  position += fraction >> 4;
  fraction &= 15;
}

// If the last position lies 40 before the edge, the map is too narrow, and the picture stands 20
// before the edge, halfway between both.
int firstX(int lastX) { return lastX < LEFT_EDGE ? (lastX + LEFT_EDGE) / 2 : LEFT_EDGE; }

// The further a finger drags the picture beyond an edge, the less it follows.
int slowed(int moved, int beyond) { return moved - moved / std::max(beyond / 3, 1); }

}  // namespace

Camera& Camera::instance() { return perClient<Camera>(); }

void Camera::translateToWorld(Canvas& g) const {
  GameCanvas::instance().resetTranslate(g);
  g.translate(-x, -y);
}

// Adds to the translation already set, whereas translateToWorld resets it first.
void Camera::translateShaken(Canvas& g) const {
  constexpr std::array<int, 4> shakeX = {1, -1, 1, -1}, shakeY = {1, -1, -1, 1};
  g.translate(-x, -y);
  if (shakeSteps_ > 0) g.translate(shakeX[shakeSteps_ % 4], shakeY[shakeSteps_ % 4]);
}

void Camera::updateShake() {
  if (shakeSteps_ > 0) shakeSteps_--;
}

void Camera::measure() {
  width = GameCanvas::instance().width;
  height = GameCanvas::instance().height;
  maxX = lastX();
  maxY = TileMap::TILE_SIZE * (TileMap::instance().height - 1) - freeBottom();
}

// The picture goes beyond the end of the map, which would otherwise lie behind the buttons.
int Camera::lastX() const { return TileMap::TILE_SIZE * (TileMap::instance().width - 1) - freeRight(); }

void Camera::enterMap(int atX, int atY) {
  const OwnChar& own = Char::getOwnChar();
  // Comes before place, which clamps to the limits of the new map.
  measure();

  const bool isOnOwn = atX == -1 && atY == -1;
  const int startX = isOnOwn ? own.x - width / 2 : atX - (height - 120);
  place(startX + lookAhead() * own.direction, (isOnOwn ? own.y : atY) - feetY());
}

void Camera::keepOnMap() {
  const int left = firstX(maxX);
  // On a narrow map maxX is less than left; raising it keeps the bounds in order, as std::clamp
  // demands, and pins x to left.
  x = std::clamp(x, left, std::max(maxX, left));
  y = std::clamp(y, 0, std::max(maxY, 0));
}

void Camera::place(int newX, int newY) {
  x = newX;
  y = newY;
  keepOnMap();
  // The target is taken after clamping, so follow finds nothing to do and the picture stays until
  // the next aimAt.
  targetX = x;
  targetY = y;
}

Camera::Span Camera::span() const {
  const int last = lastX(), first = firstX(last);
  return {first, std::max(first, last) + width};
}

int Camera::feetY() const {
  constexpr int shoes = 12;  // are painted below
  // With a height of 300 the feet stand at 200, but if only 180 are free, at 168, so that the
  // shoes stay above the buttons.
  return std::min(height * 2 / 3, freeBottom() - shoes);
}

int Camera::freeRight() const { return height - buttons.height < feetY() ? width - buttons.width : width; }

// On an upright phone both corners lie below the feet, else only that of the stick.
int Camera::freeBottom() const {
  return height - (height > width ? std::max(stick.height, buttons.height) : stick.height);
}

int Camera::lookAhead() const {
  constexpr int halfFigure = 16;
  // Looking left puts the figure right of the middle by this much, so it and half its width must
  // still fit before the buttons. For a width of 480 that is 80 if all is free, but 44 if the
  // buttons begin at 300.
  return GameCanvas::instance().isWidthBelow320 ? 0
                                                : std::min(width / 6, freeRight() - halfFigure - width / 2);
}

void Camera::aimAt(int feetX, int atY) {
  targetX = feetX - width / 2;
  targetY = atY - feetY();
}

void Camera::follow() {
  if (x == targetX && y == targetY) return;
  ease(x, targetX, fractionX_);
  ease(y, targetY, fractionY_);
  // aimAt does not clamp its target, so near the edge of a map it is this that stops the picture.
  keepOnMap();
}

void Camera::drag(int dx, int dy) {
  x -= dx;
  y -= dy;
  if (x < LEFT_EDGE) x += slowed(dx, LEFT_EDGE - x);
  if (x > maxX) x += slowed(dx, x - maxX);
  if (y < 0) y += slowed(dy, -y);
  place(x, y);
}

// Distant tiles move toward the middle of the picture, water stands half a tile above its row, and the whole
// map may shake a little.
Camera::Cells Camera::cells() const {
  constexpr int size = TileMap::TILE_SIZE, distantTiles = 1, waterLift = size / 2, shake = 3;
  const TileMap& map = TileMap::instance();
  const auto within = [](int cell, int count) { return std::clamp(cell, 0, count); };
  // The end values lie one past the last cell, and clamping to the map's size lets loops run from
  // first to end without further checks.
  return {within(x / size - distantTiles, map.width), within((x + width + shake) / size + 1, map.width),
          within((y - shake) / size, map.height), within((y + height + waterLift) / size + 1, map.height)};
}

bool Camera::showsColumn(int column, int beside) const {
  return column >= x - beside && column <= x + width + beside;
}

bool Camera::shows(int pointX, int pointY) const {
  return showsColumn(pointX) && pointY >= y && pointY <= y + height + BELOW;
}

bool Camera::showsFreely(int pointX, int pointY) const {
  const int atX = pointX - x, atY = pointY - y;
  // A corner of size 0 covers nothing, because atX must also be above 0 and below the width.
  const bool isOnStick = atX < stick.width && atY > height - stick.height;
  const bool isOnButtons = atX > width - buttons.width && atY > height - buttons.height;
  return atX > 0 && atX < width && atY > 0 && atY < height && !isOnStick && !isOnButtons;
}
