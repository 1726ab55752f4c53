/*
 * Runs a coroutine that keeps a prize wheel turning. Each round of turnWheel looks at the present
 * state and takes one step: reach the spot, empty the chest, open the wheel's screen, check the
 * gold or turn. The helpers talk to an NPC and wait for the server's menus; when one doesn't come
 * they simply return, and a later round tries again.
 */
#include "play/auto_wheel.h"

#include <algorithm>
#include <string>

#include "automation/jump.h"
#include "automation/mod_actions.h"
#include "automation/mod_settings.h"
#include "automation/mod_workers.h"
#include "automation/server_menu.h"
#include "base/coroutine_runner.h"
#include "engine/utf8.h"
#include "net/map_id.h"
#include "net/npc_id.h"
#include "net/requests/request_service.h"
#include "net/shop_kind.h"
#include "net/wheel_step.h"
#include "panel/panel_screen.h"
#include "play/lucky_wheel.h"
#include "ui/game_canvas.h"
#include "ui/menu.h"
#include "world/char/own_char.h"
#include "world/map/tile_map.h"
#include "world/talk/notice.h"

namespace {

constexpr int64_t LEAST_WHEEL_GOLD = 200000001;

int findWheelEntry() {
  const auto& commands = GameCanvas::instance().menu->commands;
  for (size_t i = 0; i < commands.size(); i++) {
    std::string text = toLower(commands[i]->caption);
    // A caption may be broken into lines, and a newline inside a phrase such as "quay số" would
    // hide it from the search.
    std::ranges::replace(text, '\n', ' ');
    const auto says = [&](std::string_view word) { return text.find(word) != text.npos; };
    if ((says("rương") && says("món")) || says("quay số") || says("vòng quay") || says("may mắn")) {
      return static_cast<int>(i);
    }
  }
  // Without a match the first entry is chosen.
  return 0;
}

// Talks to the keeper and chooses the wheel, until the menu is open that has the wheel and the chest of
// prizes. False when no menu comes, or the player has turned the switch off.
Routine<bool> openWheelMenu() {
  // A reference, so the tests after each wait see the switch as it is then, not as it was at the
  // start.
  const bool& isOn = ModSettings::instance().autoWheel;
  server_menu::close();
  RequestService::instance().talkToNpc(NpcId::WHEEL_KEEPER);
  bool isShown = co_await server_menu::shown();
  if (!isShown || !isOn) co_return false;
  server_menu::choose(findWheelEntry());
  isShown = co_await server_menu::shown();
  co_return (isShown && isOn);
}

bool isAtWheel() { return GameCanvas::instance().currentScreen == &LuckyWheelAuto::instance(); }

Routine<> openWheel() {
  const bool isShown = co_await openWheelMenu();
  if (!isShown) co_return;
  server_menu::choose(0);
  // Waits for the screen before the loop looks again, else the next round would start another talk
  // with the keeper.
  co_await ModWorkers::answered(isAtWheel);
}

Routine<> emptyChest() {
  const bool isShown = co_await openWheelMenu();
  if (!isShown) co_return;
  server_menu::choose(findWheelEntry());
  RequestService::instance().shopItem(Purchase::TAKE_ALL_GIFTS, 0, 0);
  server_menu::close();
  // Cleared once the request is out, without waiting for an answer. If the menu didn't come, the
  // return above leaves the flag set.
  ModActions::instance().wheelChestFull = false;
}

// The wheel turns beside the game until its switch is off.
Routine<> turnWheel() {
  constexpr int x = 450, y = 408;
  constexpr int allBalls = 7;
  ModSettings& settings = ModSettings::instance();
  while (settings.autoWheel) {
    // The order matters, as each branch relies on those before it: a turn needs the right map and
    // spot, room in the chest, the open wheel and enough gold.
    if (TileMap::instance().mapId != MapId::CLOUD_DECK) {
      // Waits until the player has come there.
    } else if (Char::getOwnChar().x != x) {
      jumpTo(x, y);
    } else if (ModActions::instance().wheelChestFull) {
      co_await emptyChest();
    } else if (!isAtWheel()) {
      co_await openWheel();
    } else if (Char::getOwnChar().purse.gold < LEAST_WHEEL_GOLD) {
      settings.autoWheel = false;
      notify("Đã tắt Auto VQMM (2)");
    } else {
      if (PanelScreen::instance().isShown) PanelScreen::instance().hide();
      RequestService::instance().luckyRound(WheelStep::TURN, allBalls);
    }
    // Stands outside the branches so that each round gives way; several of them don't wait
    // themselves and would spin without end.
    co_await ModWorkers::pause(1000);
  }
}

}  // namespace

void startWheel() {
  // A flag left from an earlier run would send the first round to the chest.
  ModActions::instance().wheelChestFull = false;
  CoroutineRunner::instance().run("wheel", turnWheel());
}
