/*
 * Carries out what a player does with its things: wearing, eating, reading, cashing in, dropping,
 * and moving them between bag, box, body and followers. useItem and moveItem receive an index from
 * the client, slotOf turns it into a pointer or null, and the helpers then change the Character in
 * place and send the changed lists back. The lists keep their length: a thing is swapped, replaced
 * or reset to {}, so the indexes known to the client stay valid. raisePoints and saveSkillSlots
 * change other parts of the same Character.
 */
#include "practice/bag.h"

#include <algorithm>
#include <utility>

#include "net/base_value.h"
#include "net/item_id.h"
#include "net/item_step.h"
#include "net/option_id.h"
#include "net/skill_kind.h"
#include "practice/capsules.h"
#include "practice/descriptions.h"
#include "practice/fight.h"
#include "practice/followers.h"
#include "practice/game.h"

namespace practice {

namespace {

// The index comes from a request, so one outside the list gives null, just as an empty slot does.
// Callers need a single check for both. share and throwAway index the bag directly because their
// callers have passed the index through here first.
Thing* slotOf(std::vector<Thing>& things, int64_t index) {
  return index >= 0 && index < std::ssize(things) && things[index] ? &things[index] : nullptr;
}

// Leans on the numbering of the item types: those up to HAT are pieces for the body, and bodySlot
// uses the same numbers as places.
bool isWorn(const ItemTemplate& item) {
  return item.type <= HAT || item.type == BACKPACK || item.type == MOUNT;
}

bool isEaten(const ItemTemplate& item) { return item.type == BEAN || item.type == FOOD; }

// Where on the body a thing belongs.
size_t bodySlot(const ItemTemplate& item) {
  // Up to HAT the type is itself the place; the other two take 6 and 7, the last of the eight
  // places in worn. Call it only for items that passed isWorn, since another type could lie past
  // the end.
  return item.type == BACKPACK ? 6 : item.type == MOUNT ? 7 : item.type;
}

void wear(Hero& hero, int64_t index) {
  Character& who = hero.character;
  Thing* thing = slotOf(who.bag, index);
  const ItemTemplate* item = thing ? findItem(thing->id) : nullptr;
  if (!item || !isWorn(*item)) return hero.inform("Không thể mặc món này");
  if (item->race != EVERYONE && item->race != who.race) return hero.inform("Món này không dành cho tộc bạn");
  if (who.power < item->power) return hero.inform("Bạn chưa đủ sức mạnh");
  // The piece worn before lands in the bag slot that the new one leaves, or an empty thing does if
  // the place was free. So changing clothes needs no free slot.
  std::swap(*thing, who.worn[bodySlot(*item)]);
  showClothes(hero);
}

// After a change of its clothes.
void showFollower(Hero& hero, const Follower& follower) {
  hero.visitor->game.world.showFollower(hero, follower);
  hero.send(sheetOf(hero, follower));
}

// False when it needs nothing of that.
bool eat(Hero& hero, const ItemTemplate& food) {
  if (!hero.alive()) return false;
  const Stats stats = statsOf(hero);
  // Food refills up to the maximum unless something limits it: a tomato gives no HP, a carrot no
  // MP, and an HP_AND_KI option sets the limit for both.
  int64_t hp = food.id == TOMATO ? 0 : stats.hp, mp = food.id == CARROT ? 0 : stats.mp;
  for (const auto& [id, value] : food.options) {
    if (id == OptionId::HP_AND_KI) hp = mp = value;
  }
  // Gives what is missing, but no more than the food holds. With 700 of 1000 HP, food worth 500
  // gives 300 and food worth 100 gives 100. The lower bound of 0 keeps a hero above its maximum
  // from losing HP.
  hp = std::clamp<int64_t>(stats.hp - hero.hp, 0, hp);
  mp = std::clamp<int64_t>(stats.mp - hero.mp, 0, mp);
  // Nothing was missing, or the food doesn't help with what is; share relies on this to leave the
  // piece in the bag.
  if (hp + mp == 0) return false;
  hero.hp += hp;
  hero.mp += mp;
  showHealing(hero);
  hero.send(Packet(ServerCommand::SUB_COMMAND, CharSub::ME_KI).amount(hero.mp));
  return true;
}

// One piece does for all of them.
void share(Hero& owner, int64_t index, const std::vector<Hero*>& eaters) {
  Thing& food = owner.character.bag[index];
  const ItemTemplate& item = *findItem(food.id);
  // The counting is also the feeding: count_if visits every eater, whereas any_of would stop after
  // the first one that ate.
  if (std::ranges::count_if(eaters, [&](Hero* eater) { return eat(*eater, item); }) == 0)
    return owner.inform("HP và KI vẫn còn đầy");
  // An emptied slot holds a default Thing, whose quantity is 1. That is why the packet asks the
  // slot itself whether to report 0.
  if (--food.quantity == 0) food = {};
  owner.send(
      Packet(ServerCommand::BAG_LIST, 2).byte(static_cast<int>(index)).int32(food ? food.quantity : 0));
}

// The piece comes out of the hero's bag, but only the companion eats. It has to be in the world
// and alive, since eating changes the HP of its Hero and not of the stored Follower.
void feed(Hero& hero, const Follower& follower, int64_t index) {
  Hero* companion = hero.visitor->game.world.find(follower);
  if (!companion || !companion->alive()) return hero.inform("Người này không có ở đây");
  share(hero, index, {companion});
  hero.send(sheetOf(hero, follower));
}

// Like wear, with two differences: power is the follower's own, while race is compared with the
// hero's, as a Follower stores none. Food is handed to feed before the check for clothes would
// refuse it.
void dress(Hero& hero, Follower& follower, int64_t index) {
  Character& who = hero.character;
  Thing* thing = slotOf(who.bag, index);
  const ItemTemplate* item = thing ? findItem(thing->id) : nullptr;
  if (follower.power == 0) return hero.inform("Bạn chưa có ai đi theo");
  if (item && isEaten(*item)) return feed(hero, follower, index);
  if (!item || !isWorn(*item)) return hero.inform("Không thể mặc món này");
  if (item->race != EVERYONE && item->race != who.race) return hero.inform("Món này không dành cho tộc bạn");
  if (follower.power < item->power) return hero.inform("Người này chưa đủ sức mạnh");
  std::swap(*thing, follower.worn[bodySlot(*item)]);
  hero.send(bag(who));
  showFollower(hero, follower);
}

// From one list to the first free place of another.
void shift(Hero& hero, std::vector<Thing>& from, int64_t index, std::vector<Thing>& to) {
  Thing* thing = slotOf(from, index);
  const auto free = std::find_if(to.begin(), to.end(), [](const Thing& other) { return !other; });
  if (!thing) return;
  // The target is the bag or the box, where a thing may lie in any slot. The body can't be a
  // target here, because each piece has its fixed place there.
  if (free == to.end()) return hero.inform("Không còn chỗ trống");
  *free = std::exchange(*thing, {});
  // The bag follows from showClothes, so both lists are up to date whichever two took part.
  // showClothes also matters when the thing came off the hero's body, as its maximum HP and MP may
  // have changed.
  hero.send(box(hero.character));
  showClothes(hero);
}

// shift already sends the hero's bag and box; what remains is the follower's own look and sheet.
void undress(Hero& hero, Follower& follower, int64_t index) {
  shift(hero, follower.worn, index, hero.character.bag);
  showFollower(hero, follower);
}

// One bar for each use: a stack of 3 becomes 2, and the last bar empties the slot. The reference
// must point into the bag itself, or the reset would only clear a copy.
void cashIn(Hero& hero, Thing& bars) {
  if (--bars.quantity == 0) bars = {};
  hero.character.gold += GOLD_IN_A_BAR;
  hero.send(bag(hero.character));
  hero.send(money(hero.character));
}

// Teaches what the reader's people know and it doesn't.
void readBook(Hero& hero, Thing& thing, const ItemTemplate& book) {
  Character& who = hero.character;
  if (book.race != EVERYONE && book.race != who.race) return hero.inform("Món này không dành cho tộc bạn");
  if (who.power < book.power) return hero.inform("Bạn chưa đủ sức mạnh");
  for (const SkillTemplate& skill : skillClasses()[who.race].skills) {
    // A book for one race teaches skills of the kind AIMED, a book for everyone the other kinds.
    // Of those, the first in the order of the class that the hero doesn't know yet is learned, one
    // for each book.
    const bool isTaught = (skill.kind == SkillKind::AIMED) == (book.race != EVERYONE);
    if (!isTaught || skillOf(who, skill.id).skill) continue;
    thing = {};
    teach(hero, skill);
    return hero.send(bag(who));
  }
  hero.inform("Bạn đã biết hết những gì sách dạy");
}

// Out of the bag, onto the ground beside the hero.
void throwAway(World& world, Hero& hero, int64_t index) {
  constexpr int anybody = -1, distance = 30;
  // The slot is emptied first, and the copy lives on because its template id is needed for the
  // message to the others.
  const Thing thing = std::exchange(hero.character.bag[index], {});
  // Aims 30 units to the side the hero faces: at x 200 with heading -1 that is 170.
  const GroundItem& item = putDown(world, *hero.zone, thing, hero.x + distance * hero.heading, anybody);
  hero.send(Packet(ServerCommand::ME_DROP_ITEM)
                .byte(static_cast<int>(index))
                .int16(item.id)
                .int16(item.x)
                .int16(item.y));
  hero.zone->tell(Packet(ServerCommand::CHAR_DROP_ITEM)
                      .int32(hero.id())
                      .int16(item.id)
                      .int16(thing.id)
                      .int16(item.x)
                      .int16(item.y),
                  &hero);
  hero.send(bag(hero.character));
}

void consume(Hero& hero, int64_t index) {
  Character& who = hero.character;
  Thing* thing = slotOf(who.bag, index);
  const ItemTemplate* item = thing ? findItem(thing->id) : nullptr;
  if (!item) return;
  if (isWorn(*item)) return wear(hero, index);
  if (item->id == ItemId::CAPSULE || item->id == ItemId::LASTING_CAPSULE) return openCapsule(hero, item->id);
  if (item->id == ItemId::GOLD_BAR) return cashIn(hero, *thing);
  if (item->id == ItemId::EARRING) return useEarring(hero);
  if (item->type == BOOK) return readBook(hero, *thing, *item);
  if (!isEaten(*item)) return hero.inform("Không thể dùng món này ở đây");
  // A bean also feeds the disciple and the partner if they are in the world; other food is for the
  // hero alone. share takes a single piece however many eat.
  std::vector<Hero*> eaters = {&hero};
  for (const Follower* follower : {&who.disciple, &who.partner}) {
    Hero* companion = hero.visitor->game.world.find(*follower);
    if (companion && item->type == BEAN) eaters.push_back(companion);
  }
  share(hero, index, eaters);
}

}  // namespace

void showClothes(Hero& hero) {
  const Stats stats = statsOf(hero);
  // Taking a piece off can lower the maximum, so current values are cut down to it: 1200 HP under
  // a new maximum of 1000 become 1000. A higher maximum heals nothing.
  hero.hp = std::min(hero.hp, stats.hp);
  hero.mp = std::min(hero.mp, stats.mp);
  hero.send(clothes(hero.character));
  hero.send(bag(hero.character));
  hero.send(points(hero));
  const Look look = lookOf(hero);
  for (const auto& [sub, part] : {std::pair{CharSub::CHAR_VITALS_AND_BODY, look.body},
                                  std::pair{CharSub::CHAR_VITALS_AND_LEG, look.leg}}) {
    Packet change(ServerCommand::SUB_COMMAND, sub);
    change.int32(hero.id()).int32(hero.hp).int32(stats.hp).int16(0).int16(0).int16(part);
    hero.zone->tell(change, &hero);
  }
}

bool putIntoBag(Character& who, const Thing& thing) {
  auto& bag = who.bag;
  // A stack keeps its own options and only its quantity grows. The thing must have a known
  // template, as the lookup is used unchecked.
  if (findItem(thing.id)->stackable) {
    for (Thing& other : bag) {
      if (other.id != thing.id) continue;
      other.quantity += thing.quantity;
      return true;
    }
  }
  const auto free = std::find_if(bag.begin(), bag.end(), [](const Thing& other) { return !other; });
  if (free == bag.end()) return false;
  *free = thing;
  return true;
}

std::string countedName(const Thing& thing) {
  return (thing.quantity > 1 ? std::to_string(thing.quantity) + " " : "") +
         std::string(findItem(thing.id)->name);
}

void useItem(Visitor& visitor, const Request& request) {
  Hero* hero = visitor.hero;
  if (!hero || !hero->alive()) return;
  Character& who = hero->character;
  const int place = static_cast<int>(request.number("place"));
  // Any place other than WORN or BOX picks the bag here, but the default action below still
  // insists on BAG.
  auto& things = place == ItemStore::WORN ? who.worn : place == ItemStore::BOX ? who.box : who.bag;
  int64_t index = request.number("index");
  if (index == -1) {  // any of this kind
    const auto found = std::find_if(things.begin(), things.end(),
                                    [&](const Thing& t) { return t.id == request.number("templateId"); });
    // When nothing matches, the index stays -1 and slotOf turns it into null, so the message below
    // covers this case too.
    index = found == things.end() ? -1 : found - things.begin();
  }
  Thing* thing = slotOf(things, index);
  if (!thing) return hero->inform("Bạn không có món này");
  switch (request.number("action")) {
    // Only asks back and changes nothing; the thing goes when the client answers with SURELY_DROP.
    case ItemStep::DROP:
      return visitor.send(Packet(ServerCommand::USE_ITEM)
                              .byte(ItemStep::DROP)
                              .byte(place)
                              .byte(static_cast<int>(index))
                              .text("Bỏ " + countedName(*thing) + "?"));
    case ItemStep::SURELY_DROP:
      // Only things from the bag land on the ground. From the box or the body they are simply
      // gone, and the client gets the list that changed.
      if (&things == &who.bag) return throwAway(visitor.game.world, *hero, index);
      *thing = {};
      return place == ItemStore::BOX ? visitor.send(box(who)) : showClothes(*hero);
    default:
      if (place != ItemStore::BAG) return hero->inform("Hãy lấy món này vào hành trang trước");
      return consume(*hero, index);
  }
}

void moveItem(Visitor& visitor, const Request& request) {
  Hero* hero = visitor.hero;
  if (!hero) return;
  Character& who = hero->character;
  const int64_t index = request.number("index");
  switch (request.number("kind")) {
    case ItemMove::BOX_TO_BAG:
      return shift(*hero, who.box, index, who.bag);
    case ItemMove::BAG_TO_BOX:
      return shift(*hero, who.bag, index, who.box);
    case ItemMove::WORN_TO_BOX:
      return shift(*hero, who.worn, index, who.box);
    // Goes through wear and not shift, because a piece has to suit race and power and has one
    // fixed place. A kind that isn't listed here does nothing.
    case ItemMove::BAG_TO_WORN:
      return wear(*hero, index);
    case ItemMove::WORN_TO_BAG:
      return shift(*hero, who.worn, index, who.bag);
    case ItemMove::BAG_TO_DISCIPLE:
      return dress(*hero, who.disciple, index);
    case ItemMove::DISCIPLE_TO_BAG:
      return undress(*hero, who.disciple, index);
    case ItemMove::BAG_TO_PARTNER:
      return dress(*hero, who.partner, index);
    case ItemMove::PARTNER_TO_BAG:
      return undress(*hero, who.partner, index);
  }
}

void refuseCode(Visitor& visitor, const Request&) {
  if (visitor.hero) visitor.hero->inform("Máy chủ luyện tập không có mã bảo vệ");
}

void raisePoints(Visitor& visitor, const Request& request) {
  Hero* hero = visitor.hero;
  if (!hero) return;
  Character& who = hero->character;
  const int value = static_cast<int>(request.number("row")),
            times = static_cast<int>(request.number("amount"));
  // The requested row indexes this array, so its order must match the numbers in BaseValue from HP
  // to CRITICAL.
  int* const bases[] = {&who.baseHp, &who.baseMp, &who.baseDamage, &who.baseDefense, &who.baseCritical};
  if (value < BaseValue::HP || value > BaseValue::CRITICAL || times < 1 || times > 100) return;
  int raised = 0;
  // The price is worked out anew from the current base for every step, and the loop stops at the
  // first one that is too dear. Asking for 10 with potential for 4 raises 4 and keeps them.
  for (; raised < times; raised++) {
    int& base = *bases[value];
    const int64_t price = BaseValue::price(value, base);
    if (price > who.potential) break;
    who.potential -= price;
    base += BaseValue::gain(value);
  }
  if (raised == 0) hero->inform("Bạn không đủ tiềm năng");
  visitor.send(points(*hero));
}

void saveSkillSlots(Visitor& visitor, const Request& request) {
  if (!visitor.hero) return;
  const auto& slots = request.numbers.at("slot");
  // Replaces the whole skill bar, so an empty list clears it.
  visitor.hero->character.skillSlots.assign(slots.begin(), slots.end());
}

}  // namespace practice
