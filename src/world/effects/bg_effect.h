#pragma once

#include <memory>
#include <vector>

#include "base/client.h"
#include "graphics/image.h"

class Canvas;
class Weather;

// Weather and other moving things of a map: rain, leaves, snow, stars, a ship, water shimmer, fog.
class BgEffect {
 public:
  // clang-format off
  enum Kind {
    Rain = 0, Leaves = 1, Leaves2 = 2, Lightning = 3, Stars = 4, Leaves3 = 5, Leaves4 = 6, Leaves5 = 7, Ship = 8,
    Dots = 9, WaterShimmer = 10, Snow = 11, DryRain = 12, StillFog = 13, MovingFog = 14, FallingImage = 15
  };
  // clang-format on

  explicit BgEffect(int kind);
  BgEffect(int kind, std::unique_ptr<Weather> weather);
  ~BgEffect();

  const int kind;

  struct Shared {
    std::vector<std::shared_ptr<BgEffect>> layers;  // all effects of the map
    int extraImageId = 0;                           // a small picture on the water, 0 for none
    bool fogOn = false;                             // from the first effect of a map on
    int fogX = 0, fogY = 0;
    ImagePtr fogImage;
  };
  static Shared& shared() { return perLogin<Shared>(); }

  // Nothing in low graphics.
  static void add(int kind);
  static void addWaterShimmer(int rgb, int y);
  static void updateAll();
  static bool hasRain();
  static bool hasLightning();
  static void resetWaterLine();  // the next paint of the water adds a new shimmer

  static void paintAllSky(Canvas& g);  // in screen coordinates
  static void paintAllShips(Canvas& g);
  static void paintAllWaterShimmer(Canvas& g);
  static void paintAllBack(Canvas& g);
  static void paintAllFront(Canvas& g);
  static void paintFog(Canvas& g);

 private:
  template <class Paint>
  static void forEach(Paint paint);

  std::unique_ptr<Weather> weather_;  // none for kinds that nobody knows
};
