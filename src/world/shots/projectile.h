#pragma once

#include <cstdint>

#include "world/effects/overlay_object.h"
#include "world/pointers.h"
#include "world/shots/homing_flight.h"

// A shot of a mob that homes in on a character and carries the damage it will do there.
class Projectile : public OverlayObject {
 public:
  static constexpr int APPLY_NOTHING = -1;  // as the MP loss: no damage, only the effect of the hit
  static constexpr int ONLY_SPARK = -100;   // as the MP loss: a harmless spark

  static void launch(int x, int y, int64_t damage, int mpLoss, const CharPtr& target, int styleIndex);
  Projectile(int x, int y, int64_t damage, int mpLoss, const CharPtr& target, const DartTemplate& style);

  void update() override;
  void paint(Canvas& g) override { flight_.paint(g); }

 private:
  bool moveOnce();  // true when it has arrived
  void land();

  HomingFlight flight_;
  CharPtr target_;  // may stand on no list
  int64_t damage_;
  int mpLoss_;
  int steps_ = 0;
};
