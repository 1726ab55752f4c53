/*
 * Moves the world's shared camera sideways over a background to give the login screens passing
 * scenery, and draws frames cut to the screen.
 */
#include "ui/login/login_background.h"

#include <algorithm>

#include "app/game_canvas.h"
#include "ui/widgets/frame_painter.h"
#include "world/world_screen.h"

namespace {
constexpr int START_X = 100, CAMERA_Y = 200;
constexpr int MEADOW = 2;
}  // namespace

void LoginBackground::setUp() {
  WorldScreen::setupCamera(-1, -1);
  // Set after setupCamera(), so that these values are the ones that stay.
  WorldScreen::shared().camera.x = START_X;
  WorldScreen::shared().camera.y = CAMERA_Y;
}

void LoginBackground::load() {
  WorldScreen::shared().camera.y = CAMERA_Y;
  GameCanvas::getInstance().loadBackground(MEADOW);
}

void LoginBackground::scroll() {
  int& x = WorldScreen::shared().camera.x;
  // With a width of 320 the camera runs up to 1060 and the next step returns it to 100.
  if (++x > 3 * GameCanvas::getInstance().width + START_X) x = START_X;
}

void LoginBackground::paintFrame(Canvas& g, int x, int y, int width, int height) {
  const GameCanvas& canvas = GameCanvas::getInstance();
  const int left = std::max(x, 0), top = std::max(y, 0);
  // The edges are cut, not the size: x -10 and width 180 give a frame from 0 to 170.
  const int right = std::min(x + width, canvas.width), bottom = std::min(y + height, canvas.height);
  FramePainter::paintTiledFrame(g, left, top, right - left, bottom - top);
}
