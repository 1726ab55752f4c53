/*
 * Keeps one target at a time and strikes it until it no longer qualifies, then moves the character
 * onto the next one. goOnFighting is the throttled entry; fightAsGranted does a single step of
 * guards, food, target, skill and strike. The focus of the own character carries the target from
 * one step to the next.
 */
#include "play/mod/granted_fight.h"

#include <algorithm>

#include "automation/mod_settings.h"
#include "base/guarded.h"
#include "net/item_type.h"
#include "net/requests/open_orders.h"
#include "net/requests/request_service.h"
#include "play/mod/strikes.h"
#include "play/world_screen.h"
#include "ui/game_canvas.h"
#include "world/char/own_char.h"
#include "world/item/item.h"
#include "world/map_things.h"
#include "world/mob/mob.h"

namespace {

bool isTarget(const MobPtr& mob) { return mayStrike(mob) && !mob->isPet; }

void eat(const OwnChar& own) {
  // A fifth itself counts: of 1000, 200 is low enough to eat and 201 isn't.
  const auto isBelowFifth = [](int64_t value, int64_t maximum) { return value <= maximum * 20 / 100; };
  const bool hasBean = std::ranges::any_of(
      own.bagItems, [](const ItemPtr& item) { return item && item->isType(ItemType::BEAN); });
  if (!hasBean && everyNth(150)) RequestService::instance().sendPeriodicNotice();
  if (isBelowFifth(own.hp, own.maxHp) || isBelowFifth(own.mp, own.maxMp))
    Char::getOwnChar().eatBeanByItself();
}

}  // namespace

void goOnFighting() {
  constexpr int pause = 20;
  const OpenOrders::ByItself automation;
  // Stands back while slaughterMobs is on, so that two automations don't steer the character at
  // once.
  const bool isOn = Char::getOwnChar().autoAttackArmed && !ModSettings::instance().slaughterMobs;
  if (isOn && everyNth(pause)) guarded("fightAsGranted", fightAsGranted);
}

void fightAsGranted() {
  const WorldScreen::Shared& world = WorldScreen::shared();
  const std::vector<MobPtr>& mobs = MapThings::instance().mobs;
  OwnChar& own = Char::getOwnChar();
  if (!own.autoAttackAllowed || world.zoneChangeAsked || own.isStopped()) return;
  endRechargeWhenFull();
  if (own.recharging || own.charge.kind == Charge::SPHERE || own.isChargeSkill()) return;
  if (std::ranges::none_of(mobs, [](const MobPtr& mob) { return mob->isAlive(); })) return;
  eat(own);

  if (!isTarget(own.focus.mob.lock())) {
    // Cleared before the search, so that no stale focus stays when no mob qualifies.
    own.focus.mob.reset();
    const auto next = std::ranges::find_if(mobs, isTarget);
    if (next == mobs.end()) return;
    own.placeAt((*next)->x, (*next)->y);
    // The new place is reported before the strike that starts from it.
    own.reportPlace();
    own.focus.mob = *next;
    own.focus.character.reset();
  }
  if (own.isShowingSkill()) return;
  Skill* const skill = chooseSkill();
  if (!skill) return;
  FocusActions& actions = WorldScreen::instance().focusActions;
  actions.useSkill(skill);
  actions.act(own.focus.mob.lock());
}
