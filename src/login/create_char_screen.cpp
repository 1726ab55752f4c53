/*
 * Lets the player put together a new character and sends the choice to the server. The constructor
 * reads the three start maps, unless graphics are low, and each change of race hands the matching
 * one to the shared TileMap, Scenery and Camera, from which paint() draws. Keys and taps change
 * the same three indexes (race, hair style and chosen row), and the figure is put together from
 * them anew in each frame. Nothing is sent before create() has checked the length of the name.
 */
#include "login/create_char_screen.h"

#include "base/game_util.h"
#include "base/guarded.h"
#include "base/resource_loader.h"
#include "engine/platform.h"
#include "engine/utf8.h"
#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "login/connection_watch.h"
#include "login/login_background.h"
#include "login/login_frame.h"
#include "login/login_menu_screen.h"
#include "login/login_screen.h"
#include "net/map_id.h"
#include "net/newcomer.h"
#include "net/requests/request_service.h"
#include "net/session/server_profile.h"
#include "texts/text_table.h"
#include "ui/command.h"
#include "ui/game_canvas.h"
#include "world/camera.h"
#include "world/char/outfit.h"
#include "world/effects/guide_hand.h"
#include "world/map/scenery.h"

namespace {

constexpr int ARROW_WIDTH = 13, ARROW_HEIGHT = 16;

// By race.
constexpr int SCENERY[] = {Scenery::WINDY_HILLS, Scenery::STORM_MARSH,
                           Scenery::GEAR_PLAIN};  // the tile set is the next number
// Parts of the figure by race, in the same order as SCENERY: race 1 has body 13 and legs 12.
constexpr int BODIES[] = {2, 13, 8}, LEGS[] = {1, 12, 7};

// Also the yes answer of the question in goBack(), so it closes that dialog before it logs out.
void leave() {
  GameCanvas& canvas = GameCanvas::instance();
  canvas.endDlg();
  ConnectionWatch::instance().logOut(LoginMenuScreen::instance());
}

void goBack() {
  if (!LoginScreen::shared().guestLogin) return leave();
  GameCanvas::instance().startYesNoDlg(TextTable::instance().loseQuickAccount, leave);
}

}  // namespace

CreateCharScreen& CreateCharScreen::instance() { return madeOnFirstUse(shared().screen); }

// Lays everything out around a panel of 160 by 160 in the middle. On a canvas of 320 by 240,
// panelX_ is 80, panelY_ 40 and previewY_ 110. No other method sets these positions.
CreateCharScreen::CreateCharScreen() {
  const GameCanvas& canvas = GameCanvas::instance();
  const TextTable& texts = TextTable::instance();
  if (!canvas.lowGraphic) guarded("CreateCharScreen::preloadMaps", [this] { preloadMaps(); });

  panelX_ = (canvas.width - 160) / 2;
  panelY_ = (canvas.height - 160) / 2;
  previewX_ = canvas.halfWidth;
  previewY_ = panelY_ + 70;
  nameField_.width = 160;
  nameField_.height = Screen::shared().cmdBarHeight + 2;
  nameField_.x = panelX_;
  nameField_.y = panelY_ - 30;
  nameField_.placeholder = texts.charNameCaption;
  left = std::make_shared<Command>(texts.createNew, [this] { create(); });
  right = std::make_shared<Command>(texts.backOut, goBack);
}

void CreateCharScreen::preloadMaps() {
  for (size_t race = 0; race < maps_.size(); race++) {
    const int mapId = MapId::birthplace(static_cast<int>(race));
    // A map file that can't be opened leaves the default grid. The decorations are read all the
    // same, for they have a table of their own.
    if (const auto file = ResourceLoader::open("/mymap/" + std::to_string(mapId))) {
      maps_[race].grid = TileMap::readGrid(file->readBytes(file->available()));
    }
    maps_[race].decorations = readDecorations(mapId);
  }
}

// The table holds a count and then, for each entry, three shorts: template, column and row.
// Without a table the list is empty.
std::vector<BgItem> CreateCharScreen::readDecorations(int mapId) const {
  std::vector<BgItem> items;
  const auto table = ResourceLoader::open("/mymap/mapTable" + std::to_string(mapId));
  if (!table) return items;
  constexpr size_t entrySize = 6;
  for (size_t left = table->checkedCount(table->readShort(), entrySize); left > 0; left--) {
    // The declarators are evaluated from left to right, in the order of the file. All three are
    // read before the template is checked, so that skipping an unknown one leaves the reader at
    // the next entry.
    const int id = table->readShort(), col = table->readShort(), row = table->readShort();
    const BgItem* decorTemplate = TileMap::instance().findDecorTemplate(id);
    if (!decorTemplate) continue;
    items.push_back(BgItem::placed(*decorTemplate, col, row));
    BgItem::loadImage(items.back().imageId);
  }
  return items;
}

// Each visit draws a new race and hair style, but keeps the typed name and the chosen row. The
// usual scenery must be loaded first, since showRaceMap() puts that of the race in its place.
void CreateCharScreen::switchToMe() {
  GameCanvas& canvas = GameCanvas::instance();
  canvas.endDlg();
  LoginBackground::load();
  race_ = GameUtil::randomBelow(3);
  hairStyle_ = GameUtil::randomBelow(3);
  showRaceMap();
  Screen::switchToMe();
}

void CreateCharScreen::showRaceMap() {
  TileMap& map = TileMap::instance();
  map.setGrid(maps_[race_].grid);
  map.tileSetId = SCENERY[race_] + 1;
  map.mapId = MapId::birthplace(race_);
  for (const BgItem& item : maps_[race_].decorations) item.prepareTint();  // in the colour of this map
  if (!map.cells.empty()) map.reloadTileImagesIfChanged();
  Scenery::instance().loadBackground(SCENERY[race_]);
  Camera::instance().enterMap(previewX_, previewY_);
  showGround();
}

// Turns the camera to the middle of the map, with its ground at the lower edge of the picture.
void CreateCharScreen::showGround() const {
  // If the ground begins at world height 480 and the camera is 200 high, the camera is placed at
  // 480 - 200 + 70 = 350, which leaves 70 pixels of ground in view.
  constexpr int shownGround = 70;
  const TileGrid& grid = maps_[race_].grid;
  // Climbs the middle column from the bottom as long as the tile above is filled. With 20 rows, of
  // which 15 to 19 are filled there, it ends at 15. Testing row > 0 first keeps a grid without
  // rows from being indexed.
  int row = grid.height;
  while (row > 0 && grid.tiles[(row - 1) * grid.width + grid.width / 2] != 0) row--;
  Camera& camera = Camera::instance();
  camera.place(grid.width * TileMap::TILE_SIZE / 2 - previewX_,
               row * TileMap::TILE_SIZE - camera.height + shownGround);
}

// The added 3 keeps the sum from going below zero, as a remainder in C++ takes the sign of its
// left side: from race 0, a step of -1 gives 2.
void CreateCharScreen::changeRace(int step) {
  race_ = (race_ + step + 3) % 3;
  showRaceMap();
}

// Only the index changes; paintPreview() looks up the head for it.
void CreateCharScreen::changeHair(int step) { hairStyle_ = (hairStyle_ + step + 3) % 3; }

// Going up from NAME asks for row -1, which becomes 2, the hair.
void CreateCharScreen::chooseRow(int row) {
  row_ = (row + ROW_COUNT) % ROW_COUNT;
  nameField_.setFocus(row_ == NAME);
}

void CreateCharScreen::update() {
  constexpr int blinkCycle = 30;
  // Runs from 0 to 30, so a round takes 31 updates.
  blinkCounter_ = blinkCounter_ == blinkCycle ? 0 : blinkCounter_ + 1;
  if (!engine::phone().isPhone) keepKeyboard();
  nameField_.update();
}

// Letters always go into the name, whichever row is chosen. On a phone the player opens the keyboard with a
// tap on the name, and can close it.
void CreateCharScreen::keepKeyboard() {
  // A focus gained by a click wins over the row chosen before, so this must come before the row
  // decides about the focus.
  if (nameField_.isFocused) row_ = NAME;
  if (row_ == NAME) nameField_.setFocus(true);
  nameField_.takeKeyboard();
}

void CreateCharScreen::updateKey() {
  GameCanvas& canvas = GameCanvas::instance();
  if (canvas.keyPressed[KeyCodes::UP]) {
    chooseRow(row_ - 1);
  } else if (canvas.keyPressed[KeyCodes::DOWN] || canvas.keyPressed[KeyCodes::TAB]) {
    chooseRow(row_ + 1);
  }
  // Left and right pressed together cancel out to 0.
  const int step = canvas.keyPressed[KeyCodes::RIGHT] - canvas.keyPressed[KeyCodes::LEFT];
  if (step != 0 && row_ == RACE) changeRace(step);
  if (step != 0 && row_ == HAIR) changeHair(step);
  if (canvas.isClick()) updatePointer();
  Screen::updateKey();
  canvas.clearKeyPressed();
}

void CreateCharScreen::updatePointer() {
  const GameCanvas& canvas = GameCanvas::instance();
  const auto isTapped = [&](int dx, int y, int width, int height) {
    return canvas.isPointerHoldIn(panelX_ + dx, y, width, height);
  };
  // The difference is -1 on the left arrow, 1 on the right one and 0 beside them.
  const auto arrowAt = [&](int y) { return isTapped(125, y, 30, 32) - isTapped(10, y, 30, 32); };
  // A zone is 32 high and starts 16 above the middle of its arrow, so these offsets belong to
  // those in paintPanel(): 22 + 16 = 38 and 17 + 16 = 33.
  const int raceStep = arrowAt(panelY_ + 22), hairStep = arrowAt(previewY_ + 17);
  if (nameField_.isFocused) row_ = NAME;
  if (raceStep != 0 || isTapped(40, panelY_ + 20, 80, 25)) {
    row_ = RACE;
    // A tap on the name of the race only chooses the row; a step of 0 would load the same map
    // again. For the hair, a step of 0 costs nothing.
    if (raceStep != 0) changeRace(raceStep);
  } else if (hairStep != 0 || isTapped(40, panelY_ + 80, 80, 80)) {
    row_ = HAIR;
    changeHair(hairStep);
  }
}

void CreateCharScreen::create() {
  GameCanvas& canvas = GameCanvas::instance();
  const TextTable& texts = TextTable::instance();
  const std::string name = nameField_.getText();
  // Counts characters, not bytes, for in UTF-8 an accented letter takes more than one byte.
  const int length = static_cast<int>(characterCount(name));
  if (length == 0) return canvas.startOKDlg(texts.charNameEmpty);
  if (length < Newcomer::SHORTEST_NAME) return canvas.startOKDlg(texts.charNameTooShort);
  if (length > Newcomer::LONGEST_NAME) return canvas.startOKDlg(texts.charNameTooLong);
  // The server gets the number of the head, not the index of the hair style.
  RequestService::instance().createCharacter(name, race_, Newcomer::HEADS[race_][hairStyle_]);
}

void CreateCharScreen::paint(Canvas& g) {
  GameCanvas& canvas = GameCanvas::instance();
  Scenery::instance().paintBackground(g);
  if (!canvas.lowGraphic) {
    Camera::instance().translateToWorld(g);
    TileMap::instance().paintTiles(g);
    for (BgItem& item : maps_[race_].decorations) {
      // Other layers are left out; this one lies over the tiles.
      if (item.layer == 3) item.paint(g);
    }
  }
  // The panel and the version are placed in screen coordinates, not in those of the map.
  canvas.resetTranslate(g);
  if (!canvas.currentDialog) paintPanel(g);
  TextFont::smallWhite().drawStringShadowed(g,
                                            TextTable::instance().versionWord + " " + ServerProfile::VERSION,
                                            5, 5, TextFont::LEFT, TextFont::smallGray());
  Screen::paint(g);
}

void CreateCharScreen::paintPanel(Canvas& g) {
  // Reaches 20 beyond the panel on both sides and 60 above it, which takes in the name field at 30
  // above.
  LoginFrame{panelX_ - 20, panelY_ - 60, 200, 220}.paint(g);
  const TextFont& font = row_ == RACE ? TextFont::mediumRed() : TextFont::mediumBrown();
  font.drawString(g, TextTable::instance().raceNames[race_], previewX_, panelY_ + 30, TextFont::CENTER);
  const auto paintArrows = [&](int y) {
    // One picture serves both sides; only the transform, 2 or 0, differs.
    const ImagePtr& arrow = guideArrow();
    const int anchor = Canvas::HCENTER | Canvas::VCENTER;
    g.drawRegion(arrow, 0, 0, ARROW_WIDTH, ARROW_HEIGHT, 2, panelX_ + 20, y, anchor);
    g.drawRegion(arrow, 0, 0, ARROW_WIDTH, ARROW_HEIGHT, 0, panelX_ + 140, y, anchor);
  };
  paintArrows(panelY_ + 38);
  paintArrows(previewY_ + 33);
  paintPreview(g);
  nameField_.paint(g);
}

void CreateCharScreen::paintPreview(Canvas& g) const {
  const int feet = previewY_ + 45;
  g.drawImage(TileMap::instance().shadowImage, previewX_, feet, Canvas::HCENTER | Canvas::VCENTER);
  const Outfit figure{Newcomer::HEADS[race_][hairStyle_], BODIES[race_], LEGS[race_]};
  // The last argument is 0 while the counter is at 0 to 4, 15 to 19 or 30, and 1 otherwise.
  figure.paint(g, previewX_, feet, 1, blinkCounter_ % 15 > 4 ? 1 : 0);
}
