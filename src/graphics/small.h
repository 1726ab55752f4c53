#pragma once

#include "graphics/image.h"

class Canvas;

// A small picture and the id it belongs to.
struct Small {
  ImagePtr image;  // null: not loaded
  int id = 0;

  void paint(Canvas& g, int transform, int x, int y, int anchor) const;
  // Frames lie one below the other, `frameSize` apart.
  void paintFrame(Canvas& g, int transform, int frame, int x, int y, int frameSize, int frameHeight,
                  int anchor) const;
};
