#include <algorithm>
#include <cstdlib>

#include "app/game_canvas.h"
#include "ui/widgets/analog_stick.h"
#include "world/char/char.h"
#include "world/map/tile_map.h"
#include "world/world_screen.h"

namespace {

// Beyond an edge the map gives way less and less.
int slowed(int moved, int beyond) { return moved - moved / std::max(beyond / 3, 1); }

}  // namespace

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
  if (dragMoved) moveCamera(dx, dy);

  if (!canvas.pointerReleased) return;
  dragActive = dragMoved = false;
  if (isFar) canvas.pointerReleased = false;  // this was no tap
}

void WorldScreen::moveCamera(int dx, int dy) {
  constexpr int leftEdge = TileMap::tileSize;
  Shared& world = shared();
  Char::getOwnChar().cameraFollows = false;
  world.cameraX -= dx;
  world.cameraY -= dy;
  if (world.cameraX < leftEdge) world.cameraX += slowed(dx, leftEdge - world.cameraX);
  if (world.cameraX > world.cameraMaxX) world.cameraX += slowed(dx, world.cameraX - world.cameraMaxX);
  if (world.cameraY < 0) world.cameraY += slowed(dy, -world.cameraY);
  world.cameraX = std::max(std::min(world.cameraX, world.cameraMaxX), leftEdge);
  world.cameraY = std::clamp(world.cameraY, 0, std::max(world.cameraMaxY, 0));
  world.cameraTargetX = world.cameraX;
  world.cameraTargetY = world.cameraY;
}
