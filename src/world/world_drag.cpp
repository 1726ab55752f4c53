#include <cstdlib>

#include "app/game_canvas.h"
#include "ui/widgets/analog_stick.h"
#include "world/char/char.h"
#include "world/world_screen.h"

void WorldScreen::dragMap() {
  constexpr int deadZone = 15;
  GameCanvas& canvas = GameCanvas::getInstance();
  Shared& world = shared();
  if (world.analogMode != 0 || world.analogStick->isSteering()) return;
  Char::getOwnChar().cameraFollows = true;
  if (canvas.pointerJustPressed) {
    canvas.pointerJustPressed = false;
    dragActive = true;
    dragStartX = dragLastX = canvas.pointerX;
    dragStartY = dragLastY = canvas.pointerY;
  }
  if (!dragActive) return;

  const bool isFar =
      std::abs(canvas.pointerX - dragStartX) > deadZone || std::abs(canvas.pointerY - dragStartY) > deadZone;
  if (isFar) dragMoved = true;
  const int dx = canvas.pointerX - dragLastX, dy = canvas.pointerY - dragLastY;
  dragLastX = canvas.pointerX;
  dragLastY = canvas.pointerY;
  if (dragMoved) {
    Char::getOwnChar().cameraFollows = false;
    world.camera.drag(dx, dy);
  }

  if (!canvas.pointerReleased) return;
  dragActive = dragMoved = false;
  if (isFar) canvas.pointerReleased = false;  // this was no tap
}
