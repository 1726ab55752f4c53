/*
 * Walks through the server's menus in coroutines: a step sends a request, waits for the menu to
 * open and picks an entry by its position. Rolling a power, turning the wheel and crystallizing
 * have a loop each, which runs until its switch or target in ModSettings or ModActions is cleared.
 * The loops test those live values rather than copies, because the player or an answer may change
 * them during a wait. checkInnerPower and countStars put what has been reached into the same
 * shared state, and that is how a loop learns that its goal is met.
 */
#include <algorithm>

#include "app/game_canvas.h"
#include "automation/item_use.h"
#include "automation/jump.h"
#include "automation/mod_actions.h"
#include "automation/mod_settings.h"
#include "automation/mod_workers.h"
#include "automation/notice.h"
#include "automation/numbers.h"
#include "base/clock.h"
#include "base/coroutine_runner.h"
#include "engine/utf8.h"
#include "net/requests/request_service.h"
#include "panel/panel_screen.h"
#include "ui/screens/lucky_wheel_auto.h"
#include "ui/widgets/menu.h"
#include "ui/widgets/notice_box.h"
#include "world/char/char.h"
#include "world/item/item.h"
#include "world/map/tile_map.h"
#include "world/map/waypoint.h"

// What the server offers only through menus: the steps ask for a menu and choose in it by place.

namespace {

constexpr int CRYSTAL_MAP = 5, CRYSTAL_NPC = 21;
constexpr int WHEEL_MAP = 45, WHEEL_NPC = 19;
constexpr int GOLD_BAR = 457;
// LEAST_GOLD and ENOUGH_GOLD lie far apart on purpose: selling starts below the first and goes on
// to the second, so that it does not start anew after every attempt. With 900,000,000 gold, bars
// are used until the purse holds 60,000,000,001. That number needs 64 bits.
constexpr int64_t ENOUGH_GOLD = 60000000001, LEAST_GOLD = 1000000001, LEAST_WHEEL_GOLD = 200000001;

// Call this before asking for a new menu: menuShown only looks whether one is showing and would
// take an old menu for the answer.
void closeMenu() {
  Menu& menu = *GameCanvas::getInstance().menu;
  if (menu.showing) menu.finishClose();
}

// Nothing happens when no menu is shown, or when it has no such entry.
void choose(int entry) {
  Menu& menu = *GameCanvas::getInstance().menu;
  if (!menu.showing || entry < 0 || entry >= static_cast<int>(menu.commands.size())) return;
  menu.selected = entry;
  // The selection must be set before it is performed. Closing comes last, so that the next
  // menuShown waits for a new menu instead of finding this one.
  menu.performSelected();
  menu.finishClose();
}

// The server's answer to the last step; false when none comes in time.
Routine<bool> menuShown() {
  constexpr int stepPause = 500, patience = 5000;
  // The clock starts before the first pause, so that half second counts towards the five. The time
  // is checked only while no menu is showing: one that is open by the time of the check still
  // counts, however late it came.
  const int64_t start = Clock::currentTimeMillis();
  co_await ModWorkers::pause(stepPause);
  while (!GameCanvas::getInstance().menu->showing) {
    if (Clock::hasElapsed(start, patience)) co_return false;
    co_await ModWorkers::pause(0);
  }
  co_return true;
}

// An option reads "name +12%" or "name dưới 12%"; its number stands behind the mark.
struct InnerPower {
  std::string name;
  std::optional<int> value;
};
std::optional<InnerPower> readInnerPower(std::string_view text) {
  // The first mark that occurs decides, with "+" tried before the word. "name +12%" gives the name
  // "name" and the value 12. A mark without a readable number still gives a result, but with an
  // empty value; only a text without either mark gives none.
  for (const std::string_view mark : {"+", "dưới "}) {
    const size_t at = text.find(mark);
    if (at == text.npos) continue;
    const std::string_view rest = text.substr(at + mark.size());
    // Without a percent sign the whole rest is parsed, since substr accepts npos as a length.
    return InnerPower{trim(std::string(text.substr(0, at))), parseInt(rest.substr(0, rest.find('%')))};
  }
  return std::nullopt;
}

// Asks for a roll again and again until the target is -1. The loop does not judge the result
// itself: checkInnerPower compares it and clears the target.
Routine<> rollInnerPower() {
  constexpr int askForMenu = 0, roll = 2, confirm = 0;
  // A reference, so that each test sees a target that was changed or cleared during a wait. A copy
  // would keep the loop rolling past its goal.
  const int& wanted = ModActions::getInstance().innerPowerTarget;
  while (wanted != -1) {
    closeMenu();
    RequestService::instance().requestIntrinsic(askForMenu);
    bool isShown = co_await menuShown();
    // After a missing answer the round starts over without a further pause, as menuShown has
    // already waited. After a cleared target the loop condition ends the roll, before another
    // choice is made.
    if (!isShown || wanted == -1) continue;
    choose(roll);
    isShown = co_await menuShown();
    if (!isShown || wanted == -1) continue;
    choose(confirm);
    co_await ModWorkers::pause(500);
  }
}

// Gives the first entry whose caption speaks of the wheel or its chest. Captions are compared in
// lower case and with line breaks turned into spaces, so that a phrase split over two lines is
// still found. If none fits, the first entry is taken.
int findWheelEntry() {
  const auto& commands = GameCanvas::getInstance().menu->commands;
  for (size_t i = 0; i < commands.size(); i++) {
    std::string text = toLower(commands[i]->caption);
    std::ranges::replace(text, '\n', ' ');
    const auto says = [&](std::string_view word) { return text.find(word) != text.npos; };
    if ((says("rương") && says("món")) || says("quay số") || says("vòng quay") || says("may mắn")) {
      return static_cast<int>(i);
    }
  }
  return 0;
}

// Over the keeper's menu to that of the wheel and of the chest with its prizes. False when no menu comes or the
// player has changed their mind.
Routine<bool> openWheelMenu() {
  const bool& isOn = ModSettings::getInstance().autoWheel;
  closeMenu();
  RequestService::instance().talkToNpc(WHEEL_NPC);
  bool isShown = co_await menuShown();
  if (!isShown || !isOn) co_return false;
  choose(findWheelEntry());
  isShown = co_await menuShown();
  co_return isShown && isOn;
}

// The flag is cleared only once the request has been sent. If a menu fails to come, it stays set
// and turnWheel tries again on its next pass.
Routine<> emptyChest() {
  constexpr int takeAll = 2;
  const bool isShown = co_await openWheelMenu();
  if (!isShown) co_return;
  choose(findWheelEntry());
  RequestService::instance().shopItem(takeAll, 0, 0);
  closeMenu();
  ModActions::getInstance().wheelChestFull = false;
}

// The wheel turns beside the game until its switch is off.
Routine<> turnWheel() {
  constexpr int x = 450, y = 408;
  constexpr int buyBalls = 2, allBalls = 7;
  ModSettings& settings = ModSettings::getInstance();
  GameCanvas& canvas = GameCanvas::getInstance();
  // Each pass takes one step, the first whose condition holds: reach the map, stand at the place,
  // empty the chest, open the wheel's screen, check the gold, turn. The order matters, as each
  // step relies on those before it. A step that fails is simply met again a second later.
  while (settings.autoWheel) {
    if (TileMap::getInstance().mapId != WHEEL_MAP) {
      // The player is on the way.
    } else if (Char::getOwnChar().x != x) {
      jumpTo(x, y);
    } else if (ModActions::getInstance().wheelChestFull) {
      co_await emptyChest();
    } else if (canvas.currentScreen != &LuckyWheelAuto::instance()) {
      const bool isShown = co_await openWheelMenu();
      if (isShown) choose(0);
    } else if (Char::getOwnChar().purse.gold < LEAST_WHEEL_GOLD) {
      // Clearing the switch also ends this loop. With exactly 200,000,000 gold it stops, with one
      // more it still turns.
      settings.autoWheel = false;
      notify("Đã tắt Auto VQMM (2)");
    } else {
      NoticeBox::hide();
      if (canvas.panel->isShown) canvas.panel->hide();
      RequestService::instance().luckyRound(buyBalls, allBalls);
    }
    co_await ModWorkers::pause(1000);
  }
}

// Crystallizing runs beside the game until its switch is off.

bool isOn() { return ModSettings::getInstance().autoCrystallize; }

// Uses one bar at a time until there is enough gold. Running out of bars switches crystallizing
// off altogether, which ends the outer loop too; a dead character only ends the selling and leaves
// the switch on.
Routine<> sellGoldBars() {
  const auto needsMore = [] {
    return Char::getOwnChar().hp > 0 && Char::getOwnChar().purse.gold < ENOUGH_GOLD;
  };
  while (isOn() && needsMore()) {
    if (ItemUse::bagIndexOf(GOLD_BAR) == -1) {
      ModSettings::getInstance().autoCrystallize = false;
      co_return;
    }
    ItemUse::useItemByTemplate(GOLD_BAR);
    co_await ModWorkers::pause(200);
  }
}

// One attempt: go to the keeper, repeat the request until its menu opens, then confirm with the
// first entry. Without a chosen item and a target of at least 1 it ends after the jump.
Routine<> crystallizeOnce() {
  constexpr int combine = 1;
  ModActions& actions = ModActions::getInstance();
  GameCanvas& canvas = GameCanvas::getInstance();
  jumpToNpc(CRYSTAL_NPC);
  if (!actions.crystalItem || actions.crystalTarget < 1) co_return;
  actions.crystalState = ModActions::WORKING;
  closeMenu();
  while (!canvas.menu->showing) {
    // Tested before every request, because the item, the map or the switch may change while no
    // menu comes. Otherwise the loop could go on asking without end.
    const bool goesOn = isOn() && actions.crystalItem && TileMap::getInstance().mapId == CRYSTAL_MAP;
    if (!goesOn) co_return;
    RequestService::instance().combine(combine, canvas.panel->combineList);
    co_await ModWorkers::pause(100);
  }
  choose(0);
}

// Tests the goal before the gold, so that a finished item is not put through another attempt. For
// a target of 5, crystalStars at 5 releases the item and sets the target to -1; at 4 the next
// attempt follows. Gold is topped up only while an item is chosen.
Routine<> crystallize() {
  ModActions& actions = ModActions::getInstance();
  while (isOn()) {
    const bool isThere = TileMap::getInstance().mapId == CRYSTAL_MAP;
    if (isThere && actions.crystalState == ModActions::ELSEWHERE) actions.crystalState = ModActions::READY;
    if (!isThere) {
      actions.crystalState = ModActions::ELSEWHERE;
    } else if (actions.crystalItem && actions.crystalTarget > 0 &&
               actions.crystalStars >= actions.crystalTarget) {
      actions.crystalState = ModActions::READY;
      actions.crystalTarget = -1;
      actions.crystalItem = nullptr;
    } else if (Char::getOwnChar().purse.gold >= LEAST_GOLD) {
      co_await crystallizeOnce();
    } else if (actions.crystalItem) {
      actions.crystalState = ModActions::SELLING;
      co_await sellGoldBars();
    }
    co_await ModWorkers::pause(400);
  }
}

}  // namespace

void ModActions::chooseInnerPower(int value) {
  innerPowerTarget = -1;  // a refused choice ends the roll
  const std::string_view limitMark = "đến ";
  const size_t at = innerPowerName.find(limitMark);
  if (innerPowerName.empty()) return notify("Chỉ số đã chọn không đúng! (1)");
  const std::string_view limit = at == std::string::npos
                                     ? std::string_view()
                                     : std::string_view(innerPowerName).substr(at + limitMark.size());
  // The number behind the limit mark is the highest that can be asked for. For "A +5% đến 12%" it
  // is 12: a wish of 12 is accepted, 13 is refused, and the name to wait for becomes "A".
  const auto most = parseInt(limit.substr(0, limit.find('%')));
  if (value <= 0 || !most || *most < value) return notify("Chỉ số đã chọn không đúng! (0)");
  if (const auto option = readInnerPower(innerPowerName)) {
    innerPowerTarget = value;
    rolledPowerName = option->name;
    CoroutineRunner::getInstance().run("inner power", rollInnerPower());
  } else {
    notify("Có lỗi xảy ra, vui lòng liên hệ ADMIN!");
  }
}

// Ends the roll when the text holds a power of the wanted name with at least the wanted value.
// With a target of 10, "A +9%" lets it go on and "A +10%" ends it. A text that cannot be read as a
// power also ends it and closes the menu.
void ModActions::checkInnerPower(std::string_view text) {
  const auto rolled = readInnerPower(text);
  Menu& menu = *GameCanvas::getInstance().menu;
  if (!rolled) {
    innerPowerTarget = -1;
    return closeMenu();
  }
  if (innerPowerTarget == -1 || !rolled->value || rolled->name != rolledPowerName ||
      *rolled->value < innerPowerTarget) {
    return;
  }
  notify("Mở nội tại " + rolledPowerName + " " + std::to_string(innerPowerTarget) + "% thành công!");
  innerPowerTarget = -1;
  // Picks the last entry. For an empty menu the index is -1, which choose ignores.
  choose(static_cast<int>(menu.commands.size()) - 1);
}

// An item without the option counts as having 0 stars.
int ModActions::starValue(const Item& item) {
  constexpr int stars = 107;
  const auto found =
      std::ranges::find(item.options, stars, [](const ItemStat& option) { return option.id(); });
  return found == item.options.end() ? 0 : found->param;
}

// Looks into the item's slot of the bag again, since the remembered item may be out of date after
// an attempt. The count is -1 when nothing is being counted or the slot is empty, which stays
// below every valid target and differs from an item with 0 stars.
void ModActions::countStars() {
  const bool isCounting = ModSettings::getInstance().autoCrystallize && crystalItem;
  const ItemPtr item = isCounting ? ItemUse::bagItemAt(crystalItem->slot) : nullptr;
  crystalStars = item ? starValue(*item) : -1;
}

void ModActions::startCrystallizing() { CoroutineRunner::getInstance().run("crystallize", crystallize()); }

void ModActions::startWheel() {
  // A full chest noted in an earlier run must not send the new one to empty it first.
  wheelChestFull = false;
  CoroutineRunner::getInstance().run("wheel", turnWheel());
}
