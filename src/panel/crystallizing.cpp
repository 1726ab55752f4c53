/*
 * Repeats the smith's work on one item until it has the wished number of stars, in a coroutine
 * that lives as long as its switch is on. put and wish set the job and takeOut ends it; in each
 * round work adds a star, sells gold bars if gold is short, or just pauses. The job can vanish
 * during any wait, so hasWork is asked again after each one.
 */
#include "panel/crystallizing.h"

#include <algorithm>

#include "automation/item_use.h"
#include "automation/jump.h"
#include "automation/mod_settings.h"
#include "automation/mod_workers.h"
#include "automation/server_menu.h"
#include "net/item_id.h"
#include "net/npc_id.h"
#include "net/option_id.h"
#include "net/requests/request_service.h"
#include "net/smith_step.h"
#include "panel/smith_table.h"
#include "ui/game_canvas.h"
#include "ui/menu.h"
#include "world/char/own_char.h"
#include "world/item/item.h"
#include "world/map/tile_map.h"

namespace {

constexpr int SMITHS_MAP = 5;
constexpr int64_t LEAST_GOLD = 1000000001;

bool isOn() { return ModSettings::instance().autoCrystallize; }
bool isThere() { return TileMap::instance().mapId == SMITHS_MAP; }
bool isPoor() { return Char::getOwnChar().purse.gold < LEAST_GOLD; }

}  // namespace

void Crystallizing::start() { CoroutineRunner::instance().run("crystallize", work()); }

void Crystallizing::put(const ItemPtr& item) {
  if (isOn()) item_ = item;
}

void Crystallizing::takeOut() {
  item_ = nullptr;
  // Without a wish hasWork is false, so the next item needs a new one.
  wished_ = -1;
}

void Crystallizing::wish(int stars) { wished_ = stars; }

int Crystallizing::stars() const {
  // Reads the item that is in the slot now, not the remembered object. One without the star option
  // counts as 0.
  const ItemPtr item = item_ ? ItemUse::bagItemAt(item_->slot) : nullptr;
  return item ? item->optionValue(OptionId::STAR_PLACES).value_or(0) : -1;
}

bool Crystallizing::hasWork() const {
  const auto& table = SmithTable::instance().items;
  // Compares pointers: the very object given to put must still be on the table.
  return isOn() && isThere() && item_ && wished_ > 0 && std::ranges::count(table, item_) > 0;
}

Routine<> Crystallizing::work() {
  bool wasThere = false;
  while (isOn()) {
    // Jumps once on arrival; wasThere stays true until the map is left.
    if (isThere() && !wasThere) jumpToNpc(NpcId::CRYSTAL_SMITH);
    wasThere = isThere();
    state_ = wasThere ? READY : ELSEWHERE;
    // An item that isn't found has -1 stars, which is below any wish, so it doesn't end the job
    // here.
    if (hasWork() && stars() >= wished_) takeOut();
    if (hasWork() && isPoor()) {
      co_await sellGoldBars();
    } else if (hasWork()) {
      co_await addStar();
    }
    co_await ModWorkers::pause(400);
  }
}

// Waits for the smith's answer: only then the client knows how many stars the thing has.
Routine<> Crystallizing::addStar() {
  const GameCanvas& canvas = GameCanvas::instance();
  state_ = WORKING;
  jumpToNpc(NpcId::CRYSTAL_SMITH);
  // The loop below takes any menu that shows for the smith's answer, so an old one must go first.
  server_menu::close();
  while (hasWork() && !canvas.menu->showing) {
    RequestService::instance().combine(SmithStep::COMBINE, SmithTable::instance().slots());
    co_await ModWorkers::answered([&] { return canvas.menu->showing || !hasWork(); });
  }
  if (!hasWork()) co_return;
  const int before = stars();
  // Must be cleared before the choice, or an earlier failure would end the wait at once.
  hasFailed_ = false;
  server_menu::choose(0);
  co_await ModWorkers::answered([&] { return !hasWork() || hasFailed_ || stars() != before; });
}

Routine<> Crystallizing::sellGoldBars() {
  state_ = SELLING;
  while (hasWork() && isPoor() && Char::getOwnChar().hp > 0) {
    if (ItemUse::bagIndexOf(ItemId::GOLD_BAR) == -1) {
      // Without bars the job can't go on; this also ends the loop in work.
      ModSettings::instance().autoCrystallize = false;
      co_return;
    }
    const int64_t before = Char::getOwnChar().purse.gold;
    ItemUse::useItemByTemplate(ItemId::GOLD_BAR);
    co_await ModWorkers::answered([before] { return Char::getOwnChar().purse.gold != before || !isOn(); });
    co_await ModWorkers::pause(200);
  }
}
