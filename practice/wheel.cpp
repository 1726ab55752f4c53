/*
 * Sells turns of a prize wheel for gold. openWheel shows the gems and the price; turnWheel answers
 * a client's request, either by showing the wheel again or by drawing prizes. Place, gem count,
 * gold and room are checked before anything changes, so a refused turn costs nothing.
 */
#include "practice/wheel.h"

#include <algorithm>

#include "net/item_id.h"
#include "net/npc_id.h"
#include "net/wheel_step.h"
#include "practice/bag.h"
#include "practice/descriptions.h"
#include "practice/game.h"
#include "practice/talk.h"

namespace practice {

namespace {

constexpr int GEMS = 7, GEM_PICTURE = 1030;
constexpr int NO_TICKET = -1;
constexpr int PRIZES[] = {MAGIC_BEAN, STRONG_BEAN, DRUMSTICK, TOMATO,         CARROT,
                          WHETSTONE,  SNAIL_SHELL, OLD_COG,   ItemId::CAPSULE};

}  // namespace

void openWheel(const Hero& hero) {
  Packet round(ServerCommand::LUCKY_WHEEL, 0);
  round.byte(GEMS);
  for (int gem = 0; gem < GEMS; gem++) round.int16(GEM_PICTURE);
  hero.send(round.byte(0).int32(WHEEL_PRICE).int16(NO_TICKET));
}

void turnWheel(Visitor& visitor, const Request& request) {
  Hero* hero = visitor.hero;
  if (!hero || !standsOn(hero->zone->map, NpcId::WHEEL_KEEPER)) return;
  if (request.number("action") != WheelStep::TURN) return openWheel(*hero);
  // A missing value becomes 0 and is turned down below, just as 8 is.
  const int64_t gems = request.number("value", 0);
  if (gems < 1 || gems > GEMS) return;
  Character& who = hero->character;
  if (who.gold < gems * WHEEL_PRICE) return hero->inform("Bạn không đủ vàng");
  // One empty slot is asked for each gem beforehand, because the loop below does not look at the
  // result of putIntoBag: 3 gems need 3 slots and 3000 gold.
  const auto room = std::ranges::count_if(who.bag, [](const Thing& slot) { return !slot; });
  if (room < gems) return hero->inform("Hành trang đã đầy");
  Packet prizes(ServerCommand::LUCKY_WHEEL, 1);
  prizes.byte(static_cast<int>(gems));
  for (int64_t gem = 0; gem < gems; gem++) {
    const int prize = PRIZES[visitor.game.world.random(0, std::ssize(PRIZES) - 1)];
    putIntoBag(hero->character, {prize, 1, findItem(prize)->options});
    prizes.int16(findItem(prize)->icon);
  }
  who.gold -= gems * WHEEL_PRICE;
  visitor.send(prizes);
  visitor.send(bag(who));
  visitor.send(money(who));
}

}  // namespace practice
