/*
 * Sets the camera up for the current canvas and map, places chat field and buttons to match, and
 * later lets the camera follow unless a sub-screen is shown.
 */
#include <algorithm>

#include "base/record_store.h"
#include "panel/panel_screen.h"
#include "play/world_screen.h"
#include "ui/chat_text_field.h"
#include "ui/game_canvas.h"
#include "world/char/own_char.h"
#include "world/map/tile_map.h"

void WorldScreen::setupCamera(int x, int y) {
  const GameCanvas& canvas = GameCanvas::getInstance();
  const TileMap& map = TileMap::getInstance();
  const OwnChar& own = Char::getOwnChar();
  Shared& world = shared();
  Camera& camera = world.camera;
  camera.width = canvas.width;
  camera.height = canvas.height;
  camera.maxX = TileMap::tileSize * (map.width - 1) - camera.width;
  camera.maxY = TileMap::tileSize * (map.height - 1) - camera.height;

  // Only -1 for both means the own character; other values name a spot on the map.
  const bool isOnOwn = x == -1 && y == -1;
  const int startX = isOnOwn ? own.x - camera.width / 2 : x - (camera.height - 120);
  // Shifted a sixth of the width the way the character faces: 600 wide and facing left, 100 to the
  // left.
  camera.place(startX + camera.width / 6 * own.direction, (isOnOwn ? own.y : y) - camera.feetY());

  ChatTextField& chat = ChatTextField::instance();
  chat.field.y = canvas.height - chat.field.height - 35;
  chat.layout();
  world.buttons.place();
  PanelScreen::instance().worldChatShown = RecordStore::loadInt("viewchat") != 0;
}

void WorldScreen::updateCamera() {
  if (!shared().subScreenShown) shared().camera.follow();
}
