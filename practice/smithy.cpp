#include "practice/smithy.h"

#include <algorithm>

#include "practice/descriptions.h"
#include "practice/game.h"
#include "practice/talk.h"

namespace practice {

namespace {

constexpr int SMITH = 18, WHETSTONE = 24;
constexpr int RANK = 41;  // the option that counts how often a thing was improved
constexpr int HIGHEST_RANK = 8;
enum Scene { OPEN, CHOSEN, SUCCESS, FAILURE };

int rankOf(const Thing& thing) {
  for (const auto& [id, value] : thing.options) {
    if (id == RANK) return value;
  }
  return 0;
}

int stonesFor(const Thing& thing) { return rankOf(thing) + 1; }
int chanceFor(const Thing& thing) { return 90 - 10 * rankOf(thing); }

void improve(Thing& thing) {
  const int rank = rankOf(thing);
  for (auto& [id, value] : thing.options) value += id == RANK ? 1 : std::max(1, value / 5);
  if (rank == 0) thing.options.push_back({RANK, 1});
}

// The slots of the bag that the player has put in: one thing to improve and one heap of stones.
struct Work {
  size_t thing, stones;
};

// Says what is wrong; empty when the smith can begin.
std::string_view faultOf(const std::vector<Thing>& bag, const Work& work) {
  if (!bag[work.thing] || findItem(bag[work.thing].id)->type > HAT || bag[work.stones].id != WHETSTONE)
    return "Hãy đặt vào một món trang bị và đá mài";
  if (rankOf(bag[work.thing]) >= HIGHEST_RANK) return "Món này không thể tốt hơn nữa";
  if (bag[work.stones].quantity < stonesFor(bag[work.thing])) return "Bạn không đủ đá mài";
  return {};
}

void forge(World& world, Hero& hero, const Work& work) {
  std::vector<Thing>& things = hero.character.bag;
  if (const auto fault = faultOf(things, work); !fault.empty()) return say(hero, SMITH, fault);
  Thing &thing = things[work.thing], &stones = things[work.stones];
  const bool success = world.random(0, 99) < chanceFor(thing);
  stones.quantity -= stonesFor(thing);
  if (stones.quantity == 0) stones = {};
  if (success) improve(thing);
  hero.send(Packet(ServerCommand::COMBINE, success ? SUCCESS : FAILURE).int16(SMITH));
  hero.send(bag(hero.character));
  Packet chosen(ServerCommand::COMBINE, CHOSEN);
  chosen.byte(stones ? 2 : 1).byte(static_cast<int>(work.thing));
  if (stones) chosen.byte(static_cast<int>(work.stones));
  hero.send(chosen.int16(SMITH));
}

}  // namespace

void openSmithy(const Hero& hero) {
  hero.send(Packet(ServerCommand::COMBINE, OPEN)
                .text("Vào hành trang\nChọn một món trang bị\nvà đá mài\nSau đó chọn \"Nâng cấp\"")
                .text("Tôi sẽ mài cho\ntrang bị của bạn tốt hơn")
                .int16(SMITH));
}

void combine(Visitor& visitor, const Request& request) {
  Hero* hero = visitor.hero;
  if (!hero || request.number("action") != 1 || !standsOn(hero->zone->map, SMITH)) return;
  const std::vector<Thing>& things = hero->character.bag;
  std::vector<int64_t> slots;
  if (request.has("index")) slots = request.numbers.at("index");
  const bool inBag =
      std::ranges::all_of(slots, [&](int64_t slot) { return slot >= 0 && slot < std::ssize(things); });
  if (slots.size() != 2 || !inBag) return say(*hero, SMITH, "Hãy đặt vào một món trang bị và đá mài");
  if (things[slots[0]].id == WHETSTONE) std::swap(slots[0], slots[1]);
  const Work work{static_cast<size_t>(slots[0]), static_cast<size_t>(slots[1])};
  if (const auto fault = faultOf(things, work); !fault.empty()) return say(*hero, SMITH, fault);
  const Thing& thing = things[work.thing];
  ask(*hero, SMITH,
      "Nâng cấp " + std::string(findItem(thing.id)->name) + "?\nCần " + std::to_string(stonesFor(thing)) +
          " đá mài, tỉ lệ thành công " + std::to_string(chanceFor(thing)) + "%",
      {{"Nâng cấp", [work](World& world, Hero& hero) { forge(world, hero, work); }}, {"Từ chối"}});
}

}  // namespace practice
