/*
 * Draws the turning wheel from a strip of 16-pixel frames, one below the other, centred on the
 * given point.
 */
#include "app/game_canvas.h"
#include "app/main.h"
#include "graphics/canvas.h"

void GameCanvas::paintSpinner(int x, int y, Canvas& g) {
  constexpr int size = 16;
  g.drawRegion(spinnerImage, 0, size * Main::getInstance().spinnerFrame, size, size, 0, x, y,
               Canvas::HCENTER | Canvas::VCENTER);
}
