/*
 * Draws a whole picture or one frame of it through Canvas::drawRegion.
 */
#include "graphics/small.h"

#include "graphics/canvas.h"

void Small::paint(Canvas& g, int transform, int x, int y, int anchor) const {
  g.drawRegion(image, 0, 0, Image::getWidth(image), Image::getHeight(image), transform, x, y, anchor);
}

void Small::paintFrame(Canvas& g, int transform, int frame, int x, int y, int frameSize, int frameHeight,
                       int anchor) const {
  // Frame 2 with a frameSize of 20 starts at row 40.
  g.drawRegion(image, 0, frame * frameSize, frameSize, frameHeight, transform, x, y, anchor);
}
