#include "login/login_background.h"

#include "play/world_screen.h"
#include "ui/game_canvas.h"
#include "world/map/scenery.h"

namespace {
constexpr int START_X = 100, CAMERA_Y = 200;
constexpr int MEADOW = 2;
}  // namespace

void LoginBackground::setUp() {
  WorldScreen::setupCamera(-1, -1);
  WorldScreen::shared().camera.x = START_X;
  WorldScreen::shared().camera.y = CAMERA_Y;
}

void LoginBackground::load() {
  WorldScreen::shared().camera.y = CAMERA_Y;
  Scenery::instance().loadBackground(MEADOW);
}

void LoginBackground::scroll() {
  int& x = WorldScreen::shared().camera.x;
  if (++x > 3 * GameCanvas::getInstance().width + START_X) x = START_X;
}
