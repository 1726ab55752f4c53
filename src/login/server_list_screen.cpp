/*
 * Lets the player pick a server from a grid of buttons, one region at a time. On entry it drops
 * the connection, decides which region to show and builds the grid: list makes the buttons, layout
 * places them. Each button holds an index into ServerList::all, so that list must stay the same
 * while the grid is shown. Performing a button selects the server and leads to the login menu.
 */
#include "login/server_list_screen.h"

#include <algorithm>
#include <utility>

#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "login/auto_login_state.h"
#include "login/connection_watch.h"
#include "login/login_background.h"
#include "login/login_menu_screen.h"
#include "login/mod_images.h"
#include "login/server_list.h"
#include "sound/sound_cues.h"
#include "texts/text_table.h"
#include "ui/command.h"
#include "ui/game_canvas.h"
#include "world/map/scenery.h"

namespace {
constexpr int GAP = 5, ENTRY_WIDTH = 76;

void choose(int server) {
  int& selected = ServerList::instance().selectedServer;
  // The comparison has to come before the assignment, or a change would go unnoticed.
  if (server != selected) AutoLoginState::end();  // it would log in at the server that was selected before
  selected = server;
  LoginMenuScreen::selectServer();
  LoginMenuScreen::showLoginMenu();
}
}  // namespace

void ServerListScreen::switchToMe() {
  ConnectionWatch::instance().leaveServer();       // it could change the list while the player chooses
  ConnectionWatch::instance().mustLogOut = false;  // its end would lead back to the menu
  SoundCues::instance().stopAllSounds();
  LoginBackground::load();
  Screen::switchToMe();
  const auto& servers = ServerList::instance().all;
  const auto ofHome = std::ranges::count(servers, 0, &ServerList::Server::region);
  // Regions 1 and 2 both count as global. The soft keys for switching exist only if there is
  // something on both sides, and they must be set before list, because layout reserves their space
  // by looking at `left`.
  const bool hasHome = ofHome > 0, hasBoth = hasHome && ofHome < std::ssize(servers);
  const TextTable& texts = TextTable::instance();
  left = hasBoth ? std::make_shared<Command>(texts.homeRegion, [this] { list(true); }) : nullptr;
  right = hasBoth ? std::make_shared<Command>(texts.globalRegion, [this] { list(false); }) : nullptr;
  list(hasHome);
}

void ServerListScreen::list(bool homeRegion) {
  const ServerList& servers = ServerList::instance();
  entries_.clear();
  focus_ = 0;
  for (int i = 0; i < servers.count(); i++) {
    if ((servers.all[i].region == 0) != homeRegion) continue;
    // The size before the push is the index that the new button gets. If the selected server is in
    // the other region, the focus stays on the first button.
    if (i == servers.selectedServer) focus_ = static_cast<int>(entries_.size());
    const std::string name = TextFont::mediumBrown().shorten(servers.all[i].name, ENTRY_WIDTH - 6);
    entries_.push_back(std::make_shared<Command>(name, [i] { choose(i); }));
  }
  layout();
}

void ServerListScreen::layout() {
  const GameCanvas& canvas = GameCanvas::instance();
  const int count = static_cast<int>(entries_.size());
  const int stepX = GAP + ENTRY_WIDTH, stepY = GAP + Screen::shared().cmdH;
  const int room = canvas.height - (left ? stepY : 0);  // above the soft keys
  // Rounds up, so 7 entries in 3 columns take 3 rows.
  const auto rowsFor = [&](int columns) { return (count + columns - 1) / columns; };
  // Starts with two or three columns and adds more while the rows are too high and the canvas has
  // the width. With a step of 81, a canvas 320 wide stops at 3 columns, as 4 would need 324.
  columns_ = canvas.width > 243 && count > 2 ? 3 : 2;
  while (rowsFor(columns_) * stepY > room && (columns_ + 1) * stepX <= canvas.width) columns_++;
  rows_ = rowsFor(columns_);
  // A single row that is not full is centred by its entries and not by the column count.
  const int firstX = canvas.halfWidth - std::min(columns_, std::max(count, 1)) * stepX / 2;
  const int firstY = std::max(0, std::min(canvas.halfHeight - rows_ * stepY / 2, room - rows_ * stepY));
  for (int i = 0; i < count; i++) {
    entries_[i]->x = firstX + stepX * (i % columns_);
    entries_[i]->y = firstY + stepY * (i / columns_);
  }
}

void ServerListScreen::update() { LoginBackground::scroll(); }

void ServerListScreen::updateKey() {
  // The copy keeps the buttons alive should performing one rebuild entries_.
  const auto entries = entries_;
  for (const CommandPtr& entry : entries) {
    if (entry->takeTap()) return entry->perform();
  }
  GameCanvas& canvas = GameCanvas::instance();
  moveFocus();
  if (focus_ < static_cast<int>(entries.size())) {
    entries[focus_]->focused = true;
    // The key is consumed here because this return skips clearKeyPressed below; otherwise it would
    // still be pressed afterwards.
    if (std::exchange(canvas.keyPressed[KeyCodes::FIRE], false)) return entries[focus_]->perform();
  }
  Screen::updateKey();
  canvas.clearKeyPressed();
}

void ServerListScreen::moveFocus() {
  const GameCanvas& canvas = GameCanvas::instance();
  const int column = focus_ % columns_, row = focus_ / columns_;
  if (canvas.keyPressed[KeyCodes::LEFT] && column > 0) {
    focus_--;
  } else if (canvas.keyPressed[KeyCodes::RIGHT] && column < columns_ - 1) {
    focus_++;
  } else if (canvas.keyPressed[KeyCodes::UP] && row > 0) {
    focus_ -= columns_;
  } else if (canvas.keyPressed[KeyCodes::DOWN] && row < rows_ - 1) {
    focus_ += columns_;
  }
  // Moving down into a short last row lands on its last entry: with 7 entries in 3 columns, 5
  // becomes 8 and then 6. An empty grid gives 0.
  focus_ = std::clamp(focus_, 0, std::max<int>(entries_.size(), 1) - 1);
}

void ServerListScreen::paint(Canvas& g) {
  GameCanvas& canvas = GameCanvas::instance();
  Scenery::instance().paintBackground(g);
  canvas.resetTranslate(g);
  const int gridTop = entries_.empty() ? canvas.halfHeight : entries_.front()->y;
  constexpr int roomForLogo = 65;
  // The logo is left out when the grid starts too high for it.
  if (gridTop >= roomForLogo)
    ModImages::instance().paintLogo(g, canvas.halfWidth, std::max(gridTop - 55, 35));
  for (const CommandPtr& entry : entries_) entry->paint(g);
  Screen::paint(g);
}
