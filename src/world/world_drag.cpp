/*
 * Lets the player drag the view with the pointer, across calls that share the drag fields. A press
 * starts the drag, moving past the dead zone makes it real, and the release ends it.
 */
#include <cstdlib>

#include "play/analog_stick.h"
#include "ui/game_canvas.h"
#include "world/char/own_char.h"
#include "world/world_screen.h"

void WorldScreen::dragMap() {
  constexpr int deadZone = 15;
  GameCanvas& canvas = GameCanvas::getInstance();
  Shared& world = shared();
  if (world.buttons.hasStick || world.buttons.stick->isSteering()) return;
  // Set anew on each call and cleared below while dragging, so the camera follows again on the
  // call after a release.
  Char::getOwnChar().cameraFollows = true;
  if (canvas.pointerJustPressed) {
    canvas.pointerJustPressed = false;
    canvas.dragActive = true;
    dragStartX_ = dragLastX_ = canvas.pointerX;
    dragStartY_ = dragLastY_ = canvas.pointerY;
  }
  if (!canvas.dragActive) return;

  const bool isFar = std::abs(canvas.pointerX - dragStartX_) > deadZone ||
                     std::abs(canvas.pointerY - dragStartY_) > deadZone;
  // Stays set until the release, so coming back near the start doesn't stop the drag. From 100, a
  // pointer at 115 is still a tap and 116 drags.
  if (isFar) dragMoved_ = true;
  const int dx = canvas.pointerX - dragLastX_, dy = canvas.pointerY - dragLastY_;
  dragLastX_ = canvas.pointerX;
  dragLastY_ = canvas.pointerY;
  if (dragMoved_) {
    Char::getOwnChar().cameraFollows = false;
    world.camera.drag(dx, dy);
  }

  if (!canvas.pointerReleased) return;
  canvas.dragActive = dragMoved_ = false;
  if (isFar) canvas.pointerReleased = false;  // this was no tap
}
