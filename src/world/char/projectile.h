#pragma once

#include <cstdint>
#include <vector>

#include "core/dart.h"
#include "graphics/overlay_object.h"
#include "world/pointers.h"

// A shot of a mob that homes in on a character and carries the damage it will do there.
class Projectile : public OverlayObject {
 public:
  static constexpr int ApplyNothing = -1;   // as the MP loss: no damage, only the effect of the hit
  static constexpr int OnlySpark = -100;    // as the MP loss: a harmless spark

  static void launch(int x, int y, int64_t damage, int mpLoss, const CharPtr& target, int styleIndex);

  void update() override;
  void paint(Canvas& g) override;

 private:
  Projectile(int x, int y, int64_t damage, int mpLoss, const CharPtr& target, const DartTemplate& style);
  void setHeading(int angle);
  bool moveOnce();  // true when it has arrived
  void steer(int remX, int remY);
  void land();

  const DartTemplate& style_;
  CharPtr target_;  // may stand on no list
  int64_t damage_;
  int mpLoss_;
  int x_, y_;
  int vx_ = 0, vy_ = 0, speed_, angle_ = 0;  // speed in 1/1024 pixels per move
  int steps_ = 0;
  std::vector<TrailPoint> trail_;
};
