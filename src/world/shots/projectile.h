#pragma once

#include "world/char/pending_hit.h"
#include "world/effects/overlay_object.h"
#include "world/pointers.h"
#include "world/shots/homing_flight.h"

// A shot that homes in on a character and lands the blow it was shot with, if any.
class Projectile : public OverlayObject {
 public:
  static void launch(int x, int y, const CharPtr& target, int styleIndex, PendingHitPtr hit = nullptr,
                     bool isSpark = false);  // a spark ends without a bang
  Projectile(int x, int y, const CharPtr& target, const DartTemplate& style, PendingHitPtr hit, bool isSpark);

  void update() override;
  void paint(Canvas& g) override { flight_.paint(g); }

 private:
  bool moveOnce();  // true when it has arrived
  void land();

  HomingFlight flight_;
  CharPtr target_;  // may be a mere aim, which nobody else owns
  PendingHitPtr hit_;
  bool isSpark_;
  int steps_ = 0;
};
