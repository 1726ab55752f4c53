#pragma once

#include <array>
#include <initializer_list>
#include <optional>
#include <string>
#include <vector>

#include "base/client.h"
#include "graphics/image.h"

class Canvas;

// The background behind the world and the login screens: up to five layers of pictures that scroll at their
// own speed, with bands of colour above and below them, and something in the sky. Layer 1 is the nearest.
class Scenery {
 public:
  static Scenery& instance() { return perClient<Scenery>(); }

  // The landscapes, by the number that a map gives for its own.
  // clang-format off
  enum Type {
    WINDY_HILLS, LIGHTHOUSE_COAST, SEA_MEADOWS, GOLDEN_WOODS, STORM_MARSH, BLUE_LAGOON, TWO_SUN_GROTTO,
    LILY_MARSH, GEAR_PLAIN, RAIN_WORKS, ROSE_DESERT, LANTERN_CANYON, ABOVE_CLOUDS, SNOW_FIELDS, MISTY_BAMBOO,
    TOWER_CAVE, FORTRESS_NIGHT, CITY_TO_COME, SEA_FLOOR, LAVA_BAY, INDOORS
  };
  // clang-format on

  void loadBackground(int type);                 // nothing happens when type and variant are there already
  void updateBackground();                       // clouds drift, lightning strikes
  enum class Behind { login, map, coveredMap };  // the last one under another screen
  void paintBackground(Canvas& g, Behind what = Behind::login);
  void paintCover(Canvas& g);  // one picture over the screen, where there is no scenery

  int bgType = -1;
  int bgSkyColor = 0;
  bool bgReady = false;   // a full background has been loaded
  bool bgLoadOk = false;  // the last load went to its end
  bool lightningOn = false;
  int waterColor() const;  // of the gleams on it
  const ImagePtr& nearestLayer() const { return layers_[0].image; }

 private:
  struct Layer {
    ImagePtr image;
    int width = 0, height = 0;
    int y = 0;                          // its top edge while the camera is at the top
    int topColor = 0, bottomColor = 0;  // of the picture's edges; the bands around it go on with them
    int shift = 0;                      // it scrolls by the camera's x, shifted right by so many bits
    int drift = 0, driftStep = 0;       // moves by itself
  };
  struct SkyPicture {
    ImagePtr image;
    int x = 0, y = 0;
  };
  static constexpr int NONE = -1;
  // A layer as it is to be painted: it rises by the camera's y, shifted right by so many bits.
  struct Band {
    int layer, shift;
    int above = NONE, below = NONE;  // colours of the bands around it
  };

  void applyType(int type);
  void loadLayers(int type);
  void layOut(int type);
  void loadSky(int type);
  int skyColorOf(int type) const;

  void paintSimple(Canvas& g) const;
  void paintProgramme(Canvas& g) const;
  void paintLayers(Canvas& g, std::initializer_list<Band> bands) const;
  void paintLayer(Canvas& g, const Band& band) const;
  void paintDarkSky(Canvas& g) const;
  void paintBands(Canvas& g, const Band& band) const;
  void paintExtras(Canvas& g, const Layer& layer, int number) const;
  void paintSky(Canvas& g) const;
  void paintSky2(Canvas& g) const;
  void paintMovedSky(Canvas& g, int dx, int dy, bool second) const;
  void paintLightning(Canvas& g) const;
  void paintLowSky(Canvas& g, int horizon, int shift, int layer, bool isDark) const;
  void fillAll(Canvas& g, int color) const;
  void fillBase(Canvas& g, int color) const;
  void fillBand(Canvas& g, int color, int y, int h, int shift) const;
  const Layer& layer(int number) const { return layers_.at(number - 1); }
  int top(int number) const { return layer(number).topColor; }
  int bottom(int number) const { return layer(number).bottomColor; }

  std::array<Layer, 5> layers_;
  int layerCount_ = 0;
  SkyPicture sky_, sky2_;
  std::vector<SkyPicture> skyExtras_;
  ImagePtr pillarImage_, simpleImage_;
  Behind behind_ = Behind::login;
  std::optional<ImagePtr> cover_;  // large, so it is read when it is first needed
  int lightningStep_ = 0;          // of a flash; 0 between two
};
