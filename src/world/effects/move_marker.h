#pragma once

#include <cstdint>

#include "world/effects/overlay_object.h"

// The print of a foot on the ground, there for a moment.
class MoveMarker : public OverlayObject {
 public:
  static void add(int x, int y, int transform, int millis, bool primary);  // primary: the first of two feet

  MoveMarker(int x, int y, int transform, int64_t expiry, bool primary)
      : x_(x), y_(y), transform_(transform), expiry_(expiry), primary_(primary) {}
  void update() override;
  void paint(Canvas& g) override;

 private:
  void clipToGround(Canvas& g) const;

  int x_, y_, transform_;
  int64_t expiry_;
  bool primary_;
};
