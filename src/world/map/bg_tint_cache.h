#pragma once

#include "graphics/image.h"

// Makes decoration pictures in the colours of the map's tile set and keeps them in the record store.
class BgTintCache {
 public:
  static ImagePtr tint(const ImagePtr& image, int layer, int imageId);
  // The stored copy, or a new one.
  static ImagePtr loadOrTint(const ImagePtr& image, int layer, int imageId);
  // A picture came from the server: old copies go, and every decoration of the map that shows it is prepared.
  static void onImageArrived(int imageId);
};
