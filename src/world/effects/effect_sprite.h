#pragma once

#include <cstdint>
#include <memory>

class Canvas;
class EffectImage;

// One moving piece of a special-skill effect, or one of its targets.
class EffectSprite {
 public:
  bool targetIsChar = false;  // else a mob
  int targetId = 0;           // character id or mob index

  int x = 0, y = 0;
  int speed = 0;
  int vx = 0, vy = 0;  // pixels per step
  int targetX = 0, targetY = 0;
  int steps = 0;
  int delay = 0;      // steps before it is shown
  int direction = 0;  // 0 to 23, or a frame number
  bool done = false;
  bool started = false;
  bool arrived = false;
  std::shared_ptr<EffectImage> image, image2;

  void move();
  void aim(int speed);  // toward the target point
  void setVelocity(int dx, int dy);
  void stepToward(int tx, int ty);
  void paintDirectional(Canvas& g, const EffectImage& image, int anchor) const;

  static int directionOf(int angle);
};
