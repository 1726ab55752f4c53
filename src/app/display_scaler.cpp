/*
 * Picks the zoom from the usable area and turns device pixels into game pixels with it. The zoom
 * lives in the shared Canvas, so sizes asked for before chooseZoom follow whatever value stands
 * there.
 */
#include "app/display_scaler.h"

#include <algorithm>

#include "app/gui_scale.h"
#include "engine/platform.h"
#include "graphics/canvas.h"
#include "ui/game_canvas.h"

namespace {

// A product of 1920 x 1080 = 2073600 is the first to get 4, and 480 x 320 = 153600 still gets 1.
int phoneZoom(int pixels) {
  if (pixels > 2073599) return 4;
  if (pixels > 691199) return 3;
  return pixels > 153600 ? 2 : 1;
}

// The remainder is added whole: 1083 device pixels at zoom 4 give 270 + 3 = 273.
int gamePixels(float devicePixels) {
  const int zoom = Canvas::shared().zoom;
  const int whole = static_cast<int>(devicePixels);
  return whole / zoom + whole % zoom;
}

}  // namespace

void DisplayScaler::chooseZoom() {
  const GuiScale& usable = GuiScale::instance();
  const int pixels = static_cast<int>(usable.width) * static_cast<int>(usable.height);
  // A reference, because getWidth and getHeight read the same value: each lowering in the loop
  // below changes what its condition measures next.
  int& zoom = Canvas::shared().zoom;
  zoom = engine::phone().isPhone ? phoneZoom(pixels) : pixels > 479999 ? 2 : 1;
  while (zoom > 1 && std::min(getWidth(), getHeight()) < GameCanvas::LEAST_SIDE) zoom--;
}

int DisplayScaler::getWidth() const { return gamePixels(GuiScale::instance().width); }

int DisplayScaler::getHeight() const { return gamePixels(GuiScale::instance().height); }
