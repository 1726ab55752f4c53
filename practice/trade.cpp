/*
 * Lets two heroes swap things and gold. Each side's state is its Offer: an invitation is accepted,
 * both offers open, things are put in, both sides lock, and both agree. Offers only note places
 * and quantities; the goods stay in the bags until exchange() moves them in one go or restores
 * both characters. answerTrades() plays the other side for the computer's characters, one stage
 * per call.
 */
#include "practice/trade.h"

#include <algorithm>

#include "net/trade_step.h"
#include "practice/bag.h"
#include "practice/descriptions.h"
#include "practice/game.h"

namespace practice {

namespace {

constexpr int GOLD = -1;  // instead of a place

void open(Hero& one, Hero& other) {
  for (auto [hero, partner] : {std::pair{&one, &other}, std::pair{&other, &one}}) {
    // Resets the rest of the offer as well, so old things, flags and the pending invitation are
    // gone on both sides.
    hero->offer = {.with = partner->id()};
    hero->send(Packet(ServerCommand::TRADE, TradeNews::OPENED).int32(partner->id()));
  }
}

// The invitation is kept with the one who invites, so a newer one replaces it, and accepting means
// looking into the other's offer.
void invite(Hero& hero, Hero& other) {
  if (other.offer.with != 0) return hero.inform(other.character.name + " đang giao dịch");
  hero.offer.invited = other.id();
  other.send(Packet(ServerCommand::TRADE, TradeNews::INVITED).int32(hero.id()));
}

void putIn(Hero& hero, int place, int quantity) {
  Offer& offer = hero.offer;
  if (offer.locked) return;
  if (place == GOLD) {
    // Replaces the earlier amount instead of adding to it. With 500 gold, 800 becomes 500 and -20
    // becomes 0.
    offer.gold = static_cast<int>(std::clamp<int64_t>(quantity, 0, hero.character.gold));
    return;
  }
  const auto& bag = hero.character.bag;
  quantity = std::max(quantity, 1);  // 0: the only one
  const bool known =
      std::ranges::any_of(offer.things, [&](const auto& thing) { return thing.first == place; });
  // The range is checked before the bag is read. A place already offered is ignored, so changing
  // its quantity means taking it back first.
  if (place < 0 || place >= std::ssize(bag) || !bag[place] || known) return;
  if (quantity > bag[place].quantity) {
    hero.send(Packet(ServerCommand::TRADE, TradeNews::TAKEN_BACK).byte(place));
    return hero.inform("Bạn không có nhiều như vậy");
  }
  offer.things.emplace_back(place, quantity);
}

// The contents go to the partner, not to the one who locks. From here on putIn() and TAKE_BACK
// refuse changes.
void lock(Hero& hero, const Hero& partner) {
  hero.offer.locked = true;
  Packet packet(ServerCommand::TRADE, TradeNews::PARTNER_LOCKED);
  packet.int32(hero.offer.gold).byte(static_cast<int>(hero.offer.things.size()));
  for (const auto& [place, quantity] : hero.offer.things) {
    const Thing& thing = hero.character.bag[place];
    packet.int16(thing.id).int32(quantity).byte(static_cast<int>(thing.options.size()));
    for (const auto& [id, value] : thing.options) packet.int32(id).int32(value);
  }
  partner.send(packet);
}

// Out of the bag; false when it isn't there any more.
bool takeOut(Hero& hero, std::vector<Thing>& taken) {
  // May fail halfway, with gold and some things already gone, so the caller has to restore the
  // character. Offering 3 of 10 takes a copy with quantity 3 and leaves 7; a place that reaches 0
  // is emptied.
  Character& who = hero.character;
  if (who.gold < hero.offer.gold) return false;
  who.gold -= hero.offer.gold;
  for (const auto& [place, quantity] : hero.offer.things) {
    Thing& thing = who.bag[place];
    if (!thing || thing.quantity < quantity) return false;
    taken.push_back(thing);
    taken.back().quantity = quantity;
    thing.quantity -= quantity;
    if (thing.quantity == 0) thing = {};
  }
  return true;
}

// Both sides take out before either receives, so places that become free can hold what comes in,
// even with full bags. Any failure stops the chain, and the copies made at the start undo what was
// done so far.
bool exchange(Hero& one, Hero& other) {
  const Character before[] = {one.character, other.character};
  std::vector<Thing> fromOne, fromOther;
  const auto give = [](const std::vector<Thing>& things, int gold, Hero& to) {
    to.character.gold += gold;
    return std::ranges::all_of(things, [&](const Thing& thing) { return putIntoBag(to.character, thing); });
  };
  if (takeOut(one, fromOne) && takeOut(other, fromOther) && give(fromOne, one.offer.gold, other) &&
      give(fromOther, other.offer.gold, one))
    return true;
  one.character = before[0];
  other.character = before[1];
  return false;
}

void finish(World& world, Hero& hero, Hero& partner) {
  const bool done = exchange(hero, partner);
  // Sent after a failure too, so both clients show the bag and gold as they now stand.
  for (const Hero* side : {&hero, &partner}) {
    side->send(bag(side->character));
    side->send(money(side->character));
    side->inform(done ? "Giao dịch thành công" : "Giao dịch thất bại: hành trang đã đầy hoặc đã thay đổi");
  }
  endTrade(world, hero);
}

}  // namespace

void trade(Visitor& visitor, const Request& request) {
  Hero* hero = visitor.hero;
  if (!hero || !hero->alive()) return;
  World& world = visitor.game.world;
  const int64_t step = request.number("action");
  if (step == TradeStep::INVITE || step == TradeStep::ACCEPT_INVITATION) {
    Hero* other = hero->zone->find(static_cast<int32_t>(request.number("playerId")));
    if (!other || other == hero) return hero->inform("Người này không còn ở đây");
    if (hero->offer.with != 0) return;
    if (step == TradeStep::INVITE) return invite(*hero, *other);
    // Inviting needs a hero without a trade, and open() clears the invitation, so a match here
    // also means that the other isn't trading yet.
    if (other->offer.invited != hero->id()) return hero->inform("Lời mời đã hết hạn");
    return open(*hero, *other);
  }
  Hero* partner = world.find(hero->offer.with);
  if (!partner) return hero->send(Packet(ServerCommand::TRADE, TradeNews::CLOSED));
  switch (step) {
    case TradeStep::PUT_IN:
      return putIn(*hero, static_cast<int>(request.number("index")),
                   static_cast<int>(request.number("quantity")));
    case TradeStep::TAKE_BACK:
      if (hero->offer.locked) return;
      std::erase_if(hero->offer.things,
                    [&](const auto& thing) { return thing.first == request.number("index"); });
      return hero->send(Packet(ServerCommand::TRADE, TradeNews::TAKEN_BACK)
                            .byte(static_cast<int>(request.number("index"))));
    case TradeStep::CANCEL:
      partner->inform(hero->character.name + " đã hủy giao dịch");
      return endTrade(world, *hero);
    case TradeStep::LOCK:
      return lock(*hero, *partner);
    case TradeStep::AGREE:
      // Agreement counts only once both offers are fixed. The first to agree just sets the flag;
      // the second sets off the exchange.
      if (!hero->offer.locked || !partner->offer.locked) return;
      hero->offer.accepted = true;
      if (partner->offer.accepted) finish(world, *hero, *partner);
  }
}

void endTrade(World& world, Hero& hero) {
  // Looked up before the loop, whose first pass wipes offer.with. The partner may be gone, and is
  // then skipped.
  Hero* partner = world.find(hero.offer.with);
  for (Hero* side : {&hero, partner}) {
    if (!side) continue;
    if (side->offer.with != 0) side->send(Packet(ServerCommand::TRADE, TradeNews::CLOSED));
    side->offer = {};
  }
}

// The computer's characters give a bean, whatever they are offered.
void answerTrades(World& world) {
  for (const Hero& constant : world.heroes()) {
    Hero& hero = const_cast<Hero&>(constant);
    if (!hero.visitor) continue;
    // Opening clears the invitation, so the next call finds a running trade instead of opening it
    // again.
    if (Hero* invited = hero.zone->find(hero.offer.invited); invited && invited->isResident()) {
      open(hero, *invited);
      continue;
    }
    Hero* partner = world.find(hero.offer.with);
    if (!partner || partner->visitor || !hero.offer.locked) continue;
    if (!partner->offer.locked) {
      // An emptied bag puts the bean at place 0, where putIn() looks for it, and leaves the other
      // places free for what the player gives.
      std::ranges::fill(partner->character.bag, Thing{});
      partner->character.bag[0] = {MAGIC_BEAN, 1};
      putIn(*partner, 0, 1);
      lock(*partner, hero);
    } else if (hero.offer.accepted) {
      finish(world, hero, *partner);
    }
  }
}

}  // namespace practice
