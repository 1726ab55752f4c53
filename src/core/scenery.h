#pragma once

#include <array>
#include <string>
#include <vector>

#include "graphics/image.h"

class Canvas;

// The background behind the world and the login screens: up to five layers of pictures that scroll at their
// own speed, with bands of colour above and below them, and something in the sky. Layer 1 is the nearest.
class Scenery {
 public:
  void loadBackground(int type);  // nothing happens when type and variant are there already
  void paintBackground(Canvas& g);
  void paintSky(Canvas& g);
  void paintSky2(Canvas& g);

  int bgType = -1;
  int bgSkyColor = 0;
  int spriteOffsetY = 0;  // how far characters and effects stand lower in the picture
  bool bgReady = false;   // a full background has been loaded
  bool bgLoadOk = false;  // the last load went to its end
  bool lightningOn = false;

  int bgLayerCount = 0;
  std::vector<ImagePtr> bgLayers;
  std::vector<int> bgLayerWidth, bgLayerHeight;
  std::array<int, 5> bgLayerY{};  // top edges while the camera is at the top
  std::vector<int> bgTopColor, bgBottomColor;

 private:
  static constexpr int NONE = -1;
  struct SkyPicture {
    ImagePtr image;
    int x = 0, y = 0;
  };

  void applyType(int type);
  void loadLayers(int type);
  void layoutBackground(int type);
  void loadSky(int type);
  int skyColorOf(int type) const;

  void paintSimple(Canvas& g);
  void paintProgramme(Canvas& g);
  void paintBackgroundLayer(Canvas& g, int layer, int shift, int above = NONE, int below = NONE);
  void paintLayerExtras(Canvas& g, int layer);
  void paintLightning(Canvas& g);
  void fillBand(Canvas& g, int color, int x, int y, int w, int h, int shift);

  std::array<int, 5> parallaxShift_{};  // a layer scrolls by the camera's x, shifted right by so many bits
  std::array<int, 5> drift_{}, driftStep_{};  // layers that move by themselves
  SkyPicture sky_, sky2_;
  std::vector<SkyPicture> skyExtras_;
  ImagePtr pillarImage_, simpleImage_;
  bool lightningFlashing_ = false;
  int lightningStep_ = 0;
};
