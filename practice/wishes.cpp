/*
 * Turns a chat line that starts with a known word into a direct change of the game. grantWish
 * splits the line into a name and two numbers, finds the name in a table and calls the function
 * stored there. The functions share one signature, so some of them leave a parameter unused.
 */
#include "practice/wishes.h"

#include <algorithm>
#include <functional>
#include <map>
#include <sstream>

#include "practice/bag.h"
#include "practice/descriptions.h"
#include "practice/fight.h"
#include "practice/tasks.h"

namespace practice {

namespace {

using Wish = std::function<void(World& world, Hero& hero, int64_t value, int64_t more)>;

void setHp(World& world, Hero& hero, int64_t value, int64_t) {
  if (value < 1) return die(world, hero);
  // Has to come before hp is written: afterwards alive() would be true and the revival would be
  // skipped.
  if (!hero.alive()) revive(hero);
  hero.hp = std::clamp<int64_t>(value, 1, statsOf(hero).hp);
  hero.send(points(hero));
}

void giveGold(World&, Hero& hero, int64_t value, int64_t) {
  hero.character.gold += value;
  hero.send(Packet(ServerCommand::ME_GAIN_GOLD).int32(value));
}

void giveItem(World&, Hero& hero, int64_t id, int64_t quantity) {
  const ItemTemplate* item = findItem(static_cast<int>(id));
  // An unknown id, or a bag that does not take the item, ends the wish silently. A quantity below
  // 1 counts as 1.
  if (!item ||
      !putIntoBag(hero.character, {item->id, std::max(1, static_cast<int>(quantity)), item->options}))
    return;
  hero.send(bag(hero.character));
}

void goTo(World& world, Hero& hero, int64_t map, int64_t) {
  if (findMap(static_cast<int>(map))) world.travel(hero, static_cast<int>(map), 0, -1, Arrival::flash);
}

void startTask(World&, Hero& hero, int64_t number, int64_t) {
  // The number serves as an index into tasks() elsewhere, so it is kept inside the list: with 10
  // tasks, 99 starts task 9.
  hero.character.task = std::clamp<int>(static_cast<int>(number), 0, std::ssize(tasks()) - 1);
  hero.character.taskStep = hero.character.taskCount = 0;
  hero.send(describeTask(hero.character));
}

void allowToFightAlone(World&, Hero& hero, int64_t value, int64_t) {
  hero.send(Packet(ServerCommand::WORLD_FLAG).byte(value != 0));
}

// 1 and 2 call a great creature to where the hero stands, 0 sends it away.
void callCreature(World&, Hero& hero, int64_t kind, int64_t) {
  if (kind == 0) return hero.zone->tell(Packet(ServerCommand::SUMMON, 1));
  hero.zone->tell(Packet(ServerCommand::SUMMON, 0)
                      .int16(hero.zone->map.id)
                      .int16(hero.zone->map.background)
                      .byte(hero.zone->number)
                      .int32(hero.id())
                      .text(hero.character.name)
                      .int16(hero.x)
                      .int16(hero.zone->map.groundY(hero.x))
                      .flag(kind == 2));
}

}  // namespace

bool grantWish(World& world, Hero& hero, const std::string& line) {
  static const std::map<std::string, Wish> wishes = {
      {"!hp", setHp},
      {"!power", [](World&, Hero& hero, int64_t value, int64_t) { gainPower(hero, value); }},
      {"!gold", giveGold},
      {"!item", giveItem},
      {"!map", goTo},
      {"!task", startTask},
      {"!auto", allowToFightAlone},
      {"!creature", callCreature},
  };
  std::istringstream words(line);
  std::string name;
  // Numbers left out keep these values: "!item 18" gives one piece, while "!hp" alone means 0 and
  // kills.
  int64_t value = 0, more = 1;
  words >> name >> value >> more;
  const auto wish = wishes.find(name);
  if (wish == wishes.end()) return false;
  wish->second(world, hero, value, more);
  // Says only that the word was known; the wish may still have done nothing, as with a map that
  // does not exist.
  return true;
}

}  // namespace practice
