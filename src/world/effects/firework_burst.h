/*
 * Keeps the sparks of one burst by value, so they go when it goes.
 */
#pragma once

#include <vector>

#include "world/effects/firework_spark.h"

class Canvas;

// A ring of sparks.
class FireworkBurst {
 public:
  FireworkBurst(int x, int y, int angleStep, int count);
  void paint(Canvas& g);

 private:
  std::vector<FireworkSpark> sparks_;
};
