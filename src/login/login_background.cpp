/*
 * Moves the shared camera sideways over the scenery behind the login screens.
 */
#include "login/login_background.h"

#include "ui/game_canvas.h"
#include "world/camera.h"
#include "world/map/scenery.h"

namespace {
constexpr int START_X = 100, CAMERA_Y = 200;
}  // namespace

void LoginBackground::setUp() {
  Camera::instance().enterMap(-1, -1);
  Camera::instance().x = START_X;
  Camera::instance().y = CAMERA_Y;
}

void LoginBackground::load() {
  Camera::instance().y = CAMERA_Y;
  Scenery::instance().loadBackground(Scenery::SEA_MEADOWS);
}

void LoginBackground::scroll() {
  int& x = Camera::instance().x;
  // On a canvas 320 wide, x runs from 100 to 1060 and then starts at 100 again.
  if (++x > 3 * GameCanvas::instance().width + START_X) x = START_X;
}
