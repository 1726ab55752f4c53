#pragma once

#include <cstdint>
#include <optional>

#include "core/client.h"
#include "world/effects/firework_burst.h"

class Canvas;

// Sparks in the sky while a festive notice of the server runs.
class Fireworks {
 public:
  static Fireworks& getInstance() { return perClient<Fireworks>(); }

  void paint(Canvas& g);  // one burst at a time, a new one about every five seconds

 private:
  std::optional<FireworkBurst> burst_;
  bool running_ = false;
  int ticks_ = 0;
  int64_t lastTickAt_ = 0;
};
