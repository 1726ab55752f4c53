/*
 * Keeps at most one boss in the world, found again by its fixed number. Each tick removes a beaten
 * one and, once nextAt_ is reached, lets appear choose a map and a kind at random. fall announces
 * the victory and rewards the winner.
 */
#include "practice/bosses.h"

#include <algorithm>

#include "practice/tasks.h"
#include "practice/world.h"
#include "texts/map_names.h"

namespace practice {

namespace {

constexpr int32_t BOSS = -1'000'000'000;  // its number: not that of anybody's disciple
constexpr Millis PAUSE = 2 * 60'000, NEXT_AFTER = 10 * 60'000;
constexpr int LAST_MAP = 18;  // behind it the lands begin that are far from every village

struct Kind {
  std::string_view name;
  int icon;
  Look look;
};
constexpr Kind KINDS[] = {{"Cỗ Máy Hoang", 1113, {93, 94, 95}}, {"Rương Ma", 1203, {79, 80, 81}}};

void announce(World& world, const std::string& text) {
  world.tell(Packet(ServerCommand::WORLD_NOTICE).text(text));
}

// Mobs with speed 0 don't count. A map without moving mobs gives 0, which keeps appear away from
// it.
int strongestOn(const MapPlan& map) {
  int hp = 0;
  for (const MapPlan::Standing& mob : map.mobs) {
    const MobTemplate& kind = mobTemplates()[mob.kind];
    if (kind.speed > 0) hp = std::max(hp, kind.hp);
  }
  return hp;
}

}  // namespace

void Bosses::tick(World& world) {
  if (nextAt_ == 0) nextAt_ = world.now() + PAUSE;
  if (Hero* boss = world.find(BOSS)) {
    // A living boss blocks the next one, and a beaten one stays until its nextThought has passed.
    if (boss->alive() || boss->nextThought > world.now()) return;
    world.leave(*boss);
    // The next comes ten minutes after the last appearance, but at least two after the removal:
    // removed at minute 3 means minute 10, at minute 9 means minute 11.
    nextAt_ = std::max(nextAt_, world.now() + PAUSE);
  }
  // Without a single hero that has a visitor the boss waits, and comes at the first tick that
  // finds one.
  if (world.now() >= nextAt_ && std::ranges::any_of(world.heroes(), &Hero::visitor)) appear(world);
}

// As strong as what lives there, only that it lasts much longer.
void Bosses::appear(World& world) {
  nextAt_ = world.now() + NEXT_AFTER;
  std::vector<const MapPlan*> places;
  for (const MapPlan& map : mapPlans()) {
    if (map.id <= LAST_MAP && strongestOn(map) > 0) places.push_back(&map);
  }
  const MapPlan& map = *places[world.random(0, std::ssize(places) - 1)];
  const Kind& kind = KINDS[world.random(0, std::ssize(KINDS) - 1)];
  const int hp = strongestOn(map);
  character_ = newCharacter(BOSS, std::string(kind.name), map.planet, kind.look.head);
  // With 2000 HP as the strongest mob, the boss gets 40000 power, 8000 base HP and 50 damage.
  // Below 200 the damage stays at 5.
  character_.power = hp * 20;
  character_.baseHp = hp * 4;
  character_.baseDamage = std::max(hp / 40, 5);
  character_.x = map.startX;

  Hero boss(character_, nullptr);
  boss.fightMode = FightMode::EVERYBODY;
  boss.look = kind.look;
  boss.x = map.startX;
  boss.y = map.groundY(boss.x);
  boss.zone = &world.zone(map.id, 0);
  world.bring(boss);
  announce(world, "BOSS " + std::to_string(kind.icon) + "|" + character_.name + " vừa xuất hiện tại " +
                      std::string(MAP_NAMES[map.id]) + " khu vực " + std::to_string(boss.zone->number));
}

void Bosses::fall(World& world, const Hero& boss, Hero& winner) {
  announce(world, winner.character.name + " vừa tiêu diệt được " + boss.character.name +
                      ", mọi người đều ngưỡng mộ!");
  if (winner.visitor) reward(winner, boss.character.baseHp, boss.character.baseHp);
}

}  // namespace practice
