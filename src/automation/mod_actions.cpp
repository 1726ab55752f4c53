/*
 * Holds single steps of the automation that do at most a little work and return, so they are fit
 * to be called over and over. focusBossStep and reviveStep act at once, while autoItemStep starts
 * a coroutine for an item and leaves the waiting to it. The list of auto items and its starting
 * time live in the object; the target for raising a stat goes to ModSettings.
 */
#include "automation/mod_actions.h"

#include <algorithm>

#include "automation/item_use.h"
#include "automation/mod_settings.h"
#include "automation/mod_workers.h"
#include "automation/numbers.h"
#include "base/clock.h"
#include "base/coroutine_runner.h"
#include "net/requests/request_service.h"
#include "texts/mod_texts.h"
#include "ui/game_canvas.h"
#include "ui/menu.h"
#include "world/char/own_char.h"
#include "world/item/item.h"
#include "world/item/item_timer.h"
#include "world/map_things.h"
#include "world/talk/notice.h"

// Waits for the server's answer: asked before it, the same thing would be used twice.
static Routine<> useOne(ItemAuto item) {
  constexpr int timerBehindBag = 500;
  // Taken before the use, as the wait below recognises the answer by a changed count.
  const int64_t before = ItemUse::countInBag(item.id);
  ItemUse::useItemByTemplate(item.id);
  co_await ModWorkers::answered(
      [=] { return ItemTimer::hasIconTimer(item.iconID) || ItemUse::countInBag(item.id) != before; });
  // The bag may change before the timer shows; without the pause the next step could find no timer
  // and use the item again.
  co_await ModWorkers::pause(timerBehindBag);
}

// A boss has a negative id, may be fought by everybody and has a name that doesn't begin with this
// letter. Null is no target, so callers needn't test first.
bool ModActions::isBossTarget(const Char* character) {
  return character && character->charId < 0 && character->fightMode == FightMode::EVERYBODY &&
         !character->name.starts_with("Đ");
}

void ModActions::focusBossStep(bool another) {
  OwnChar& own = Char::getOwnChar();
  const CharPtr focused = own.focus.character.lock();
  // A focused character that is gone locks to null and fails the test, so a new boss is looked
  // for. With another set, the present one is passed over instead: from A the focus goes to B.
  if (!another && isBossTarget(focused.get())) return;
  for (const CharPtr& character : MapThings::instance().chars) {
    if (!isBossTarget(character.get()) || (another && character == focused)) continue;
    return own.setFocus(character);
  }
}

void ModActions::reviveStep() {
  if (Char::getOwnChar().isDead()) RequestService::instance().reviveHere();
}

void ModActions::autoItemStep() {
  constexpr int startDelay = 10000;
  const int64_t now = Clock::currentTimeMillis();
  // 0 means that the delay hasn't begun: the first step sets the time, and restartAutoItems brings
  // the 0 back to begin anew.
  if (autoItemReadyAt == 0) autoItemReadyAt = now + startDelay;
  if (now < autoItemReadyAt || autoItems.empty() || GameCanvas::instance().menu->showing) return;
  for (const ItemAuto& item : autoItems) {
    // A running timer means that the effect still lasts, so the item is left alone until it ends.
    if (ItemUse::bagIndexOf(item.id) == -1 || ItemTimer::hasIconTimer(item.iconID)) continue;
    CoroutineRunner::instance().run("use item " + std::to_string(item.id), useOne(item));
  }
}

void ModActions::toggleAutoItem(const Item& item, bool add) {
  if (!item.tmpl) return;
  const ItemAuto entry{item.tmpl->iconId, item.tmpl->id};
  if (add) {
    autoItems.push_back(entry);
    return notify("Đã thêm " + item.tmpl->name + " vào Auto Item");
  }
  // An entry is equal when both icon and template id agree.
  const auto found = std::ranges::find(autoItems, entry);
  if (found == autoItems.end()) return;
  autoItems.erase(found);
  notify("Đã xóa " + item.tmpl->name + " khỏi Auto Item");
}

void ModActions::setStatRaiseTarget(int stat, int owner, std::string_view text) {
  const int value = parseInt(text).value_or(0);
  // Unreadable text has become 0 and is refused here. The range of stat also guards the index into
  // STAT_NAMES below, and the settings stay untouched on refusal.
  if (value <= 0 || stat < 0 || stat >= 5) return notify("Có lỗi xảy ra (100)");
  ModSettings& settings = ModSettings::instance();
  settings.statRaiseIndex = stat;
  settings.statRaiseOwner = owner;
  settings.statRaiseTarget = value;
  notify(std::string("Tự động tăng ") + ModTexts::STAT_NAMES[stat] + " đến " + std::to_string(value));
}
