#include "world/effects/effect_sprite.h"

#include <algorithm>
#include <array>
#include <cstdlib>

#include "base/game_util.h"
#include "world/effects/effect_image.h"

namespace {

// By direction: which of three pictures shows it, and how it is turned.
constexpr std::array<int8_t, 6> PICTURES{0, 0, 2, 1, 1, 2};  // four times around
constexpr std::array<int8_t, 24> TRANSFORMS{2, 2, 3, 3, 3, 4, 5, 5, 5, 5, 5, 1,
                                            0, 0, 0, 0, 0, 7, 6, 6, 6, 6, 6, 2};

// At least one pixel, until it has arrived.
int pixelsPerStep(int distance, int steps) {
  const int speed = distance / steps;
  return speed == 0 && distance != 0 ? (distance > 0 ? 1 : -1) : speed;
}

void approach(int& at, int& speed, int target) {
  if (speed == 0 || std::abs(at - target) < std::abs(speed)) {
    at = target;
    speed = 0;
  } else {
    at += speed;
  }
}

}  // namespace

void EffectSprite::move() {
  x += vx;
  y += vy;
  steps++;
}

// Direction 12 points right; they count on clockwise on the screen, down to 0 on the left.
int EffectSprite::directionOf(int angle) {
  if (angle < 16 || angle > 345) return 12;
  return (12 - ((angle - 15) / 15 + 1) + 24) % 24;
}

void EffectSprite::aim(int newSpeed) {
  speed = newSpeed;
  setVelocity(targetX - x, targetY - y);
}

void EffectSprite::setVelocity(int dx, int dy) {
  direction = directionOf(GameUtil::angle(dx, dy));
  const int count = std::max(1, GameUtil::length(dx, dy) / std::max(1, speed));
  vx = pixelsPerStep(dx, count);
  vy = pixelsPerStep(dy, count);
}

void EffectSprite::stepToward(int tx, int ty) {
  if (tx - x >= 2) direction = directionOf(GameUtil::angle(tx - x, ty - y));
  approach(x, vx, tx);
  approach(y, vy, ty);
}

void EffectSprite::paintDirectional(Canvas& g, const EffectImage& strip, int anchor) const {
  const int count = strip.frameCount;
  const int at = std::clamp(direction, 0, 23);
  int frame = PICTURES[at % 6];
  if (count < 3) {
    frame = count < 1 ? 0 : steps / 3 % count;
  } else if (count > 3) {
    frame = count / 3 * frame + (steps / 3 % 2 == 1 ? 3 : 0);
  }
  strip.paintFrame(frame, x, y, TRANSFORMS[at], anchor, g);
}
