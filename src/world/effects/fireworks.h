#pragma once

#include <array>
#include <cstdint>

#include "base/client.h"

class Canvas;

// Sparks in the sky while a festive notice of the server runs: one burst at a time, a
// new one about every five seconds.
class Fireworks {
 public:
  static Fireworks& instance() { return perClient<Fireworks>(); }

  void paint(Canvas& g);

 private:
  struct Spark {
    int speed, angle, color;
  };
  void burst();
  void paintSpark(Canvas& g, const Spark& spark) const;

  std::array<Spark, 72> sparks_{};  // of the burst
  int centerX_ = 0, centerY_ = 0;   // from the right and from below
  bool hasBurst_ = false;
  int ticks_ = 0;  // since the burst
  int64_t lastTickAt_ = 0;
};
