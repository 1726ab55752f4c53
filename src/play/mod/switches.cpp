/*
 * Holds the table of the automation's switches and what happens when one is pressed. A press
 * either runs the row's own function or simply turns the flag over, and both ways reach set(),
 * which changes the setting and tells the player, except where a function refuses or hands over to
 * other code. The two slaughter switches share a rule: turning one clears the other.
 */
#include "play/mod/switches.h"

#include <algorithm>

#include "automation/boss_notices.h"
#include "automation/mod_settings.h"
#include "automation/travel/travel_controller.h"
#include "automation/way_back.h"
#include "login/auto_login_state.h"
#include "panel/crystallizing.h"
#include "play/auto_wheel.h"
#include "texts/mod_texts.h"
#include "ui/game_canvas.h"
#include "world/char/own_char.h"
#include "world/map/tile_map.h"
#include "world/talk/notice.h"

namespace {

ModSettings& settings() { return ModSettings::instance(); }

// The flag is written first, then its row is looked up for the words of the notice. Nothing is
// saved here; that is left to press().
void set(bool ModSettings::*flag, bool on) {
  settings().*flag = on;
  const Switch& each = switchOf(flag);
  notify((each.notice ? each.notice : each.caption) + std::string(ModTexts::state(on)));
}

void turnOver(bool ModSettings::*flag) { set(flag, !(settings().*flag)); }

// Or an attack that has begun would go on.
void lowerWeapon() {
  OwnChar& own = Char::getOwnChar();
  own.lowerWeapon();
  own.dropMoveTarget();
  own.pendingCommand = nullptr;
}

void turnAutoAttack() {
  turnOver(&ModSettings::autoAttack);
  // The flag has been turned by now, so this is the case of switching off.
  if (!settings().autoAttack) lowerWeapon();
}

// slaughterMobs() clears the other slaughter and lowers the weapon, so the menu and other callers
// behave alike.
void turnSlaughter() { slaughterMobs(!settings().slaughterMobs); }

void turnPlayerSlaughter() {
  // Cleared directly and without a notice, so that mobs and players aren't fought at the same
  // time; tick() would prefer the mobs.
  settings().slaughterMobs = false;
  lowerWeapon();
  turnOver(&ModSettings::slaughterChars);
}

void turnGoBack() {
  // Still the state before the press, because the flag is turned over at the very end. The branch
  // for "on" therefore clears the place, and the other one records it.
  if (settings().goBack) {
    TravelController& travel = TravelController::instance();
    // Stops the journey only if it is the one back to the stored place; a journey the player has
    // started to another map goes on. It has to be checked before goBackMap is cleared.
    if (AutoPlaySettings::instance().isGoingBack() && travel.targetMap == settings().goBackMap)
      travel.stopTravel();
    settings().goBackMap = settings().goBackZone = -1;
  } else {
    const TileMap& map = TileMap::instance();
    const OwnChar& own = Char::getOwnChar();
    settings().goBackMap = map.mapId;
    settings().goBackZone = map.zoneId;
    settings().goBackX = own.x;
    settings().goBackY = own.y;
    notify("Map Goback: " + map.mapName + " - Khu: " + std::to_string(map.zoneId));
    notify("Tọa độ X: " + std::to_string(own.x) + " - Y: " + std::to_string(own.y));
  }
  turnOver(&ModSettings::goBack);
}

void turnLocateBoss() {
  // Switching off needs no target. Switching on needs a chosen name, and then BossNotices gets it;
  // the flag isn't touched here in that case.
  if (settings().locateBoss) {
    turnOver(&ModSettings::locateBoss);
  } else if (settings().locateBossName.empty()) {
    notify("Cần chọn mục tiêu ở Thông Báo Boss trước");
  } else {
    BossNotices::locate(settings().locateBossName);
  }
}

void turnAutoLogin() {
  turnOver(&ModSettings::autoLogin);
  // Reads the flag after the turn, so begin() belongs to "on" and end() to "off".
  settings().autoLogin ? AutoLoginState::begin() : AutoLoginState::end();
}

void turnWheel() {
  turnOver(&ModSettings::autoWheel);
  if (!settings().autoWheel) return;
  // Open panels are hidden before the wheel starts; switching off leaves them alone.
  GameCanvas::instance().hidePanels();
  startWheel();
}

void turnCrystallize() {
  constexpr int64_t leastGold = 1000000000;
  // The gold is checked only when switching on, so the switch can be turned off with any amount.
  // 999999999 is refused, 1000000000 is enough.
  if (!settings().autoCrystallize && Char::getOwnChar().purse.gold < leastGold) {
    return notify("Không đủ vàng để tự động pha lê hoá");
  }
  turnOver(&ModSettings::autoCrystallize);
  if (settings().autoCrystallize) Crystallizing::instance().start();
}

using M = ModSettings;
// Each flag has one row, and switchOf() finds it by the flag. A row with a function must have that
// function change the flag itself, and its stored field would have no effect. Rows with a chat
// word stand first, which the help relies on.
constexpr Switch SWITCHES[] = {
    {"Tự đánh ", &M::autoAttack, false, "ak", "Tự đánh", turnAutoAttack},
    {"Tàn sát ", &M::slaughterMobs, false, "ts", "Tàn sát", turnSlaughter},
    {"Tàn sát\nngười ", &M::slaughterChars, false, "tsboss", "Tàn sát boss", turnPlayerSlaughter,
     "Tàn sát boss "},
    {"Tự động VQMM ", &M::autoWheel, false, "vqmm", "Tự động quay VQMM", turnWheel},
    {"Tự động Pha lê ", &M::autoCrystallize, false, "aphale", "Tự động Pha lê hoá", turnCrystallize},
    {"Cập nhật khu ", &M::autoZoneUpdate, false, "ukhu", "Cập nhật khu"},
    {ModTexts::AUTO_REVIVE, &M::autoRevive, false, "ahs", "Tự động hồi sinh"},
    {"Tự động đăng nhập ", &M::autoLogin, false, "alogin", "Tự động đăng nhập", turnAutoLogin},
    {"Tự động nhặt ", &M::autoPickUp, false, "anhat", "Tự động nhặt vật phẩm"},
    {"Thông báo BOSS ", &M::bossNotices, true, "tbb", "Thông báo Boss"},
    {"Nhân vật trong khu ", &M::zoneChars, true, "info", "Nhân vật trong khu"},
    {"Thông tin đệ tử ", &M::discipleInfo, false, "ttdt", "Thông tin đệ tử"},
    {"Né siêu quái ", &M::dodgeBigMobs},
    {"Vượt địa hình ", &M::crossTerrain},
    {"Dịch chuyển\n", &M::teleportToTarget, false, "", nullptr, nullptr, "Dịch chuyển đến quái\n"},
    {"Goback Tọa Độ ", &M::goBack, false, "", nullptr, turnGoBack, "Goback tọa độ "},
    {"Nhặt tất cả ", &M::pickAll},
    {"Nhặt xa\n", &M::pickFar, false, "", nullptr, nullptr, "Nhặt xa "},
    {"Tự động ăn đậu ", &M::autoBean},
    {"Buff đậu cho đệ ", &M::beanForDisciple},
    {"Kẻ đường tới BOSS ", &M::lineToBoss},
    {"Focus BOSS ", &M::focusBoss},
    {"Định vị BOSS ", &M::locateBoss, false, "", nullptr, turnLocateBoss},
    {"Hành trang lưới ", &M::gridInventory},
};

}  // namespace

void Switch::press() const {
  // The row's function replaces all that follows, including the saving.
  if (turn) return turn();
  turnOver(flag);
  if (stored) settings().saveSettings();
}

std::string Switch::captionNow() const { return caption + std::string(ModTexts::state(settings().*flag)); }

std::span<const Switch> switches() { return SWITCHES; }

// The flag must have a row in the table, since the result of the search is used without a check.
const Switch& switchOf(bool ModSettings::*flag) { return *std::ranges::find(SWITCHES, flag, &Switch::flag); }

void slaughterMobs(bool on) {
  // Cleared without a notice of its own; only the mob slaughter is announced, even if it already
  // stood that way.
  settings().slaughterChars = false;
  set(&ModSettings::slaughterMobs, on);
  if (!on) lowerWeapon();
}
