#pragma once

#include <memory>

class Canvas;

// What one kind of weather does with each step, and what it paints in which place of the picture.
class Weather {
 public:
  virtual ~Weather() = default;
  virtual void update() = 0;
  virtual void paintSky(Canvas& g) const {}
  virtual void paintShip(Canvas& g) const {}
  virtual void paintWater(Canvas& g) const {}
  virtual void paintBack(Canvas& g) const {}   // behind the characters
  virtual void paintFront(Canvas& g) const {}  // before them

  static std::unique_ptr<Weather> make(int kind);  // null for the kinds that only switch something on
  static std::unique_ptr<Weather> makeWaterShimmer(int rgb, int y);
};
