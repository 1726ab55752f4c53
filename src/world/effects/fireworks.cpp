/*
 * Shows bursts that are driven by painting alone: paint advances the tick count, and burst draws
 * new random values and sets the count back to 0. Places aren't stored but computed from the ticks
 * since the burst.
 */
#include "world/effects/fireworks.h"

#include <algorithm>

#include "base/clock.h"
#include "base/game_util.h"
#include "graphics/canvas.h"
#include "ui/game_canvas.h"

void Fireworks::paint(Canvas& g) {
  constexpr int tickMillis = 150, ticksPerBurst = 33;
  const int64_t now = Clock::currentTimeMillis();
  // One paint adds at most one tick, so a long pause slows the fireworks instead of making them
  // jump.
  if (now - lastTickAt_ >= tickMillis) {
    lastTickAt_ = now;
    if (++ticks_ == ticksPerBurst) burst();
  }
  if (!hasBurst_) return;
  for (const Spark& spark : sparks_) paintSpark(g, spark);
}

void Fireworks::burst() {
  constexpr int colors[] = {0xFF0000, 0xFFFF00, 0x00FF00, 0xFFFFFF, 0x0000FF, 0x00FFFF, 0xF0F0F0, 0xC0C0C0};
  constexpr int angleStep = 5;
  const auto& canvas = GameCanvas::instance();
  centerX_ = GameUtil::randomRange(50, canvas.width - 50);
  centerY_ = GameUtil::randomRange(canvas.height - 100, canvas.height);
  for (size_t i = 0; i < sparks_.size(); i++) {
    // 72 sparks at steps of 5 degrees close the full circle.
    sparks_[i] = {3 + GameUtil::randomBelow(8), static_cast<int>(i) * angleStep,
                  colors[GameUtil::randomBelow(8)]};
  }
  hasBurst_ = true;
  ticks_ = 0;
}

// It flies outward and falls, and leaves its last two places behind.
void Fireworks::paintSpark(Canvas& g, const Spark& spark) const {
  constexpr int trail = 2;
  const auto& canvas = GameCanvas::instance();
  g.setColor(spark.color);
  for (int t = std::max(0, ticks_ - trail); t <= ticks_; t++) {
    const int x = centerX_ + GameUtil::cos(spark.angle) * spark.speed * t / 1024;
    // Sine and cosine are scaled by 1024. Straight up at speed 8, a spark is 80 - 50 = 30 pixels
    // high after 10 ticks and back at 0 after 16.
    const int y = centerY_ + GameUtil::sin(spark.angle) * spark.speed * t / 1024 - t * t / 2;
    g.fillRect(canvas.width - x, canvas.height - y, 1, 2);
  }
}
