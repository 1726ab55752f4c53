/*
 * Places the camera and the touch buttons for the present screen size. setupCamera does the whole
 * layout in a fixed order: camera limits and position, chat field, default buttons, skill bar, and
 * last the changes an analog stick asks for. Later steps overwrite positions from earlier ones in
 * the shared world state, so the order has to stay. updateCamera then moves the view along.
 */
#include <algorithm>

#include "base/record_store.h"
#include "panel/panel_screen.h"
#include "play/analog_stick.h"
#include "ui/chat_text_field.h"
#include "ui/game_canvas.h"
#include "world/char/own_char.h"
#include "world/map/tile_map.h"
#include "world/world_screen.h"

namespace {

// Default places, before a stick moves some of them. A canvas 320 wide and 240 high puts the chat
// button at 280, 2, the attack button at 265, 187 and the pick button at 283, 151.
void placeButtons() {
  const GameCanvas& canvas = GameCanvas::getInstance();
  WorldScreen::Shared& world = WorldScreen::shared();
  const bool isNarrow = canvas.width <= 240, isWide = canvas.width > 449;
  const int base = canvas.height - 88;
  world.chatButtonX = canvas.width - (isNarrow ? 35 : 40);
  world.chatButtonY = isNarrow ? 5 : 2;
  world.attackButtonX = canvas.width - (isWide ? 65 : 55);
  world.attackButtonY = base + (isWide ? 30 : 35);
  world.pickButtonX = canvas.width - (isWide ? 47 : 37);
  world.pickButtonY = base - (isWide ? 13 : 1);
}

}  // namespace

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

  // Only -1 for both means the own character; a single -1 is taken as a coordinate.
  const bool isOnOwn = x == -1 && y == -1;
  const int startX = isOnOwn ? own.x - camera.width / 2 : x - (camera.height - 120);
  // The view is shifted a sixth of its width by the direction: on a width of 480, direction 1
  // moves it 80 to the right, so more is seen ahead.
  camera.place(startX + camera.width / 6 * own.direction, (isOnOwn ? own.y : y) - camera.feetY());

  ChatTextField& chat = ChatTextField::instance();
  chat.field.y = canvas.height - chat.field.height - 35;
  chat.layout();
  placeButtons();
  layoutSkillBar();
  PanelScreen::instance().worldChatShown = RecordStore::loadInt("viewchat") != 0;
}

void WorldScreen::updateCamera() {
  // The view stands still while a sub screen covers the world.
  if (!shared().subScreenShown) shared().camera.follow();
}

void WorldScreen::layoutSkillBar() {
  const GameCanvas& canvas = GameCanvas::getInstance();
  Shared& world = shared();
  SkillBar& bar = world.skillBar;
  bar.slotSize = canvas.width < 321 ? 30 : 40;
  bar.x = 17;
  bar.y = canvas.height - 40;
  world.beanButtonX = canvas.width - 45;
  world.beanButtonY = canvas.height - 45;
  // Beside a small stick the bean button moves to the end of the first row of slots. With slots of
  // 30 that is 17 plus 30 for each slot in a row.
  if (world.analogMode == 1 && world.analogStick && world.analogStick->screenClass == AnalogStick::ScreenClass::small) {
    world.beanButtonX = bar.x + SkillBar::rowLength * bar.slotSize;
    world.beanButtonY = bar.y;
  }
  layoutStickButtons();
}

void WorldScreen::layoutStickButtons() {
  const GameCanvas& canvas = GameCanvas::getInstance();
  Shared& world = shared();
  // Without a stick the places from placeButtons and layoutSkillBar stand.
  if (world.analogMode == 0 || !world.analogStick) return;
  const AnalogStick& stick = *world.analogStick;
  world.attackButtonX = world.pickButtonX = canvas.width - 45;
  if (stick.screenClass == AnalogStick::ScreenClass::large) {
    world.skillBar.x = stick.zoneRight + 20;
    world.skillBar.slotSize = 35;
  }
  // Left of the attack button, except with a small stick, where layoutSkillBar has already chosen
  // the place.
  if (stick.screenClass != AnalogStick::ScreenClass::small) world.beanButtonX = world.attackButtonX - 45;
  world.attackButtonY = canvas.height - 45;
  world.pickButtonY = world.attackButtonY - 45;
}
