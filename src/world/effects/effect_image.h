#pragma once

#include <memory>
#include <string>

#include "graphics/image.h"

class Canvas;

// One picture cut into frames that lie one below the other. Without a picture it has
// no frames and draws nothing.
class EffectImage {
 public:
  explicit EffectImage(int skillEffectId);  // a packaged skill effect
  EffectImage(ImagePtr image, int frameWidth, int frameHeight);
  // A picture that the server sends by name; null while it is not here.
  static std::shared_ptr<EffectImage> byName(const std::string& name);

  int frameWidth = 0, frameHeight = 0;
  int frameCount = 0;
  ImagePtr image;
  int id = -1;  // of the packaged skill effect

  // A frame outside the strip shows the last one.
  void paintFrame(int frame, int x, int y, int transform, int anchor, Canvas& g) const;
  // The frames in turn, over and over.
  int frameAt(int step) const { return frameCount < 1 ? 0 : step % frameCount; }
};
