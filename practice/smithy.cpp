/*
 * Improves clothes at two smiths: one uses up stones for a higher grade, the other takes gold for
 * a star place, and both may fail. combine checks the slots a client laid on the table and picks
 * the smith by the map; the matching question names cost and chance. Its first choice carries the
 * slot numbers on to forge or crystallize, which check again, since the bag may have changed, then
 * pay, draw and show the outcome.
 */
#include "practice/smithy.h"

#include <algorithm>

#include "net/npc_id.h"
#include "net/option_id.h"
#include "net/smith_step.h"
#include "practice/descriptions.h"
#include "practice/game.h"
#include "practice/talk.h"

namespace practice {

namespace {

constexpr int SMITH = 18;
constexpr int HIGHEST_GRADE = 8;
constexpr int64_t MILLION = 1'000'000, CRYSTAL_PRICE = 10 * MILLION;
constexpr int CRYSTAL_CHANCE = 60;  // in a hundred
// Sent to clients as numbers, so the order is part of the protocol.
enum Scene { OPEN, CHOSEN, SUCCESS, FAILURE };

int countOf(const Thing& thing, int option) {
  for (const auto& [id, value] : thing.options) {
    if (id == option) return value;
  }
  return 0;
}

// An option the thing lacks is added with 1, which matches countOf taking a missing one as 0.
void countUp(Thing& thing, int option) {
  for (auto& [id, value] : thing.options) {
    if (id == option) return void(value++);
  }
  thing.options.push_back({option, 1});
}

// A thing without a grade needs 1 stone and succeeds 90 times in a hundred; one of grade 7 needs 8
// stones and succeeds 20 times.
int stonesFor(const Thing& thing) { return countOf(thing, OptionId::GRADE) + 1; }
int chanceFor(const Thing& thing) { return 90 - 10 * countOf(thing, OptionId::GRADE); }

// Values grow by a fifth, rounded down but at least 1: 23 becomes 27, 3 becomes 4. Grade and star
// places are counts and stay out of it.
void improve(Thing& thing) {
  for (auto& [id, value] : thing.options) {
    if (id != OptionId::GRADE && id != OptionId::STAR_PLACES) value += std::max(1, value / 5);
  }
  countUp(thing, OptionId::GRADE);
}

// Slots of the bag that lie on the smith's table.
using Table = std::vector<int>;

// The bag goes out before the slots, which refer to it; sending those again leaves the table laid
// for another try.
void showWork(Hero& hero, int smith, bool success, const Table& table) {
  hero.send(Packet(ServerCommand::COMBINE, success ? SUCCESS : FAILURE).int16(smith));
  hero.send(bag(hero.character));
  hero.send(money(hero.character));
  Packet chosen(ServerCommand::COMBINE, CHOSEN);
  chosen.byte(static_cast<int>(table.size()));
  for (const int slot : table) chosen.byte(slot);
  hero.send(chosen.int16(smith));
}

// One thing to improve and one heap of stones.
struct Work {
  // Both are slots of the bag, not amounts.
  int thing, stones;
};

// Says what is wrong; empty when the smith can begin.
std::string_view faultOf(const std::vector<Thing>& bag, const Work& work) {
  // The empty slot is tested first, as findItem's result is used unchecked. Clothes are the types
  // up to HAT, so this leans on the order of the type numbers.
  if (!bag[work.thing] || findItem(bag[work.thing].id)->type > HAT || bag[work.stones].id != WHETSTONE)
    return "Hãy đặt vào một món trang bị và đá mài";
  if (countOf(bag[work.thing], OptionId::GRADE) >= HIGHEST_GRADE) return "Món này không thể tốt hơn nữa";
  if (bag[work.stones].quantity < stonesFor(bag[work.thing])) return "Bạn không đủ đá mài";
  return {};
}

void forge(World& world, Hero& hero, const Work& work) {
  std::vector<Thing>& things = hero.character.bag;
  if (const auto fault = faultOf(things, work); !fault.empty()) return say(hero, SMITH, fault);
  Thing &thing = things[work.thing], &stones = things[work.stones];
  const bool success = world.random(0, 99) < chanceFor(thing);
  // Paid before improve raises the grade: going on from grade 2 costs 3 stones, and would cost 4
  // afterwards. A failure costs the same.
  stones.quantity -= stonesFor(thing);
  if (stones.quantity == 0) stones = {};
  if (success) improve(thing);
  // A used-up heap has become an empty slot and is left off the table.
  showWork(hero, SMITH, success, stones ? Table{work.thing, work.stones} : Table{work.thing});
}

void askToForge(Hero& hero, const Table& table) {
  const std::vector<Thing>& things = hero.character.bag;
  if (table.size() != 2) return say(hero, SMITH, "Hãy đặt vào một món trang bị và đá mài");
  // The two may lie in either order: with whetstones in slot 4, both {4, 1} and {1, 4} give thing
  // 1 and stones 4.
  const bool stonesFirst = things[table[0]].id == WHETSTONE;
  const Work work{table[stonesFirst ? 1 : 0], table[stonesFirst ? 0 : 1]};
  if (const auto fault = faultOf(things, work); !fault.empty()) return say(hero, SMITH, fault);
  const Thing& thing = things[work.thing];
  ask(hero, SMITH,
      "Nâng cấp " + std::string(findItem(thing.id)->name) + "?\nCần " + std::to_string(stonesFor(thing)) +
          " đá mài, tỉ lệ thành công " + std::to_string(chanceFor(thing)) + "%",
      {{"Nâng cấp", [work](World& world, Hero& hero) { forge(world, hero, work); }}, {"Từ chối"}});
}

constexpr std::string_view FULL = "Món này đã đạt số sao pha lê tối đa";

std::string_view crystalFaultOf(const Character& who, const Table& table) {
  // A table that doesn't hold exactly one slot becomes an empty Thing, so one test refuses that
  // and an empty slot alike.
  const Thing thing = table.size() == 1 ? who.bag[table[0]] : Thing{};
  if (!thing || findItem(thing.id)->type > HAT) return "Hãy đặt vào một món trang bị";
  if (countOf(thing, OptionId::STAR_PLACES) >= HIGHEST_GRADE) return FULL;
  return who.gold < CRYSTAL_PRICE ? "Bạn không đủ vàng" : "";
}

void crystallize(World& world, Hero& hero, const Table& table) {
  Character& who = hero.character;
  if (const auto fault = crystalFaultOf(who, table); !fault.empty())
    return say(hero, NpcId::CRYSTAL_SMITH, fault);
  who.gold -= CRYSTAL_PRICE;
  const bool success = world.random(0, 99) < CRYSTAL_CHANCE;
  if (success) countUp(who.bag[table[0]], OptionId::STAR_PLACES);
  showWork(hero, NpcId::CRYSTAL_SMITH, success, table);
}

void askToCrystallize(Hero& hero, const Table& table) {
  const auto fault = crystalFaultOf(hero.character, table);
  if (fault == FULL) return ask(hero, NpcId::CRYSTAL_SMITH, fault, {{"Nâng cấp\nmón khác"}, {"Để sau"}});
  if (!fault.empty()) return say(hero, NpcId::CRYSTAL_SMITH, fault);
  const Thing& thing = hero.character.bag[table[0]];
  ask(hero, NpcId::CRYSTAL_SMITH,
      "Pha lê hóa " + std::string(findItem(thing.id)->name) + " lên " +
          std::to_string(countOf(thing, OptionId::STAR_PLACES) + 1) + " sao?\nCần " +
          std::to_string(CRYSTAL_PRICE / MILLION) + " triệu vàng, tỉ lệ thành công " +
          std::to_string(CRYSTAL_CHANCE) + "%",
      {{"Pha lê hóa", [table](World& world, Hero& hero) { crystallize(world, hero, table); }}, {"Từ chối"}});
}

}  // namespace

void openSmithy(const Hero& hero) {
  hero.send(Packet(ServerCommand::COMBINE, OPEN)
                .text("Vào hành trang\nChọn một món trang bị\nvà đá mài\nSau đó chọn \"Nâng cấp\"")
                .text("Tôi sẽ mài cho\ntrang bị của bạn tốt hơn")
                .int16(SMITH));
}

void openCrystalSmithy(const Hero& hero) {
  hero.send(Packet(ServerCommand::COMBINE, OPEN)
                .text("Vào hành trang\nChọn một món trang bị\nSau đó chọn \"Nâng cấp\"")
                .text("Tôi sẽ gắn thêm\nmột ngôi sao pha lê")
                .int16(NpcId::CRYSTAL_SMITH));
}

void combine(Visitor& visitor, const Request& request) {
  Hero* hero = visitor.hero;
  if (!hero || request.number("action") != SmithStep::COMBINE) return;
  Table table;
  if (request.has("index"))
    table.assign(request.numbers.at("index").begin(), request.numbers.at("index").end());
  const int slots = std::ssize(hero->character.bag);
  // The functions behind this use slots as indexes without a range test of their own. An empty
  // table passes here and is refused there.
  if (!std::ranges::all_of(table, [&](int slot) { return slot >= 0 && slot < slots; })) return;
  if (standsOn(hero->zone->map, SMITH)) return askToForge(*hero, table);
  if (standsOn(hero->zone->map, NpcId::CRYSTAL_SMITH)) askToCrystallize(*hero, table);
}

}  // namespace practice
