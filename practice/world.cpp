/*
 * Keeps everybody who is on a map, whether played by a client or by the computer, and moves them
 * between zones. World owns the heroes and makes zones on demand, while each zone holds plain
 * pointers to the heroes standing in it. Every change of place goes through depart and then
 * arrive, which keep both sides in step and tell the neighbours. tick drives all that happens by
 * time, and the free functions at the end answer the requests of a client about moving.
 */
#include "practice/world.h"

#include <algorithm>
#include <utility>

#include "net/flight.h"
#include "net/map_id.h"
#include "net/mob_move.h"
#include "net/skill_id.h"
#include "net/task_id.h"
#include "practice/clans.h"
#include "practice/descriptions.h"
#include "practice/fight.h"
#include "practice/followers.h"
#include "practice/game.h"
#include "practice/innate.h"
#include "practice/news.h"
#include "practice/people.h"
#include "practice/residents.h"
#include "practice/spells.h"
#include "practice/tasks.h"

namespace practice {

Zone::Zone(const MapPlan& map, int number) : map(map), number(number) {
  for (const MapPlan::Standing& place : map.mobs) {
    const MobTemplate& kind = mobTemplates()[place.kind];
    // Flying mobs hang 60 above their listed place: y 300 becomes 240.
    const int y = place.y - (kind.move == MobMove::FLIES ? 60 : 0);
    mobs.push_back({&kind, static_cast<int>(mobs.size()), place.kind, place.x, y, kind.hp});
  }
}

void Zone::tell(const Packet& packet, const Hero* except) const {
  for (const Hero* hero : heroes) {
    if (hero != except) hero->send(packet);
  }
}

Hero* Zone::find(int32_t characterId) const {
  for (Hero* hero : heroes) {
    if (hero->id() == characterId) return hero;
  }
  return nullptr;
}

// Adds a share of the maximum, not of what is left, and stops at the maximum: with 200 of 250 HP,
// 30 percent adds 75 and ends at 250. The default of 100 fills both up.
void Hero::recover(int percent) {
  const Stats stats = statsOf(*this);
  hp = std::min(stats.hp, hp + stats.hp * percent / 100);
  mp = std::min(stats.mp, mp + stats.mp * percent / 100);
}

void Hero::send(const Packet& packet) const {
  // Heroes played by the computer have no visitor, so callers may send to anybody without asking
  // who plays.
  if (visitor) visitor->send(packet);
}

void Hero::inform(std::string_view text) const { send(Packet(ServerCommand::SERVER_INFO).text(text)); }

World::World() {
  for (Character& character : residents()) {
    // Hero keeps a reference to its Character, so the character needs a lasting home first. A
    // deque that only grows at its end does not move its elements.
    Hero& hero = heroes_.emplace_back(residents_.emplace_back(std::move(character)), nullptr);
    hero.x = hero.character.x;
    hero.zone = &zone(hero.character.mapId, 0);
    hero.y = hero.zone->map.groundY(hero.x);
    hero.zone->heroes.push_back(&hero);
  }
}

void World::tick(Millis now) {
  // The clock is set first, so whatever asks now() during this tick gets the new time.
  const Millis before = std::exchange(now_, now);
  for (Hero& hero : heroes_) {
    if (!hero.visitor && hero.nextThought <= now) think(*this, hero);
    endSpells(*this, hero);
  }
  for (auto& [place, zone] : zones_) {
    // A zone without heroes stands still until somebody comes. Heroes of the computer count, too.
    if (zone->heroes.empty()) continue;
    endHolds(*this, *zone);
    fightBack(*this, *zone);
    clearAway(*this, *zone);
  }
  // True when a full second was crossed since the last tick, as from 1990 to 2010. A late tick
  // that crosses several still does this work once; the same holds for REST below.
  if (now / 1000 != before / 1000) {
    refill();
    acceptDuels(*this);
    answerTrades(*this);
    bosses.tick(*this);
  }
  if (now / REST != before / REST) rest();
}

// Clients count this on their own, too.
void World::refill() {
  for (Hero& hero : heroes_) {
    if (hero.refill > 0) hero.recover(hero.refill);
  }
}

void World::rest() {
  for (Hero& hero : heroes_) {
    // The dead get nothing here, otherwise resting would bring them back to life.
    if (!hero.alive()) continue;
    const Stats stats = statsOf(hero);
    hero.hp = std::min(stats.hp, hero.hp + stats.hpRest);
    hero.mp = std::min(stats.mp, hero.mp + stats.mpRest);
    hero.send(moneyAndVitals(hero));
    hero.zone->tell(
        Packet(ServerCommand::SUB_COMMAND, CharSub::CHAR_HP).int32(hero.id()).int32(hero.hp).int32(stats.hp),
        &hero);
    // Full stamina needs no packet. Below that 5 are added up to the limit, so 998 becomes 1000.
    if (hero.stamina == MOST_STAMINA) continue;
    hero.stamina = std::min(MOST_STAMINA, hero.stamina + 5);
    hero.send(Packet(ServerCommand::STAMINA).int16(hero.stamina));
  }
}

// Makes the zone when it is first asked for. The map must exist, because the result of findMap is
// dereferenced unchecked. Zones are never removed, so hero.zone can point to them for as long as
// needed.
Zone& World::zone(int mapId, int number) {
  auto& zone = zones_[{mapId, number}];
  if (!zone) zone = std::make_unique<Zone>(*findMap(mapId), number);
  return *zone;
}

std::vector<Zone*> World::zonesOf(int mapId) {
  std::vector<Zone*> zones;
  for (int number = 0; number < ZONES; number++) zones.push_back(&zone(mapId, number));
  return zones;
}

Hero* World::find(int32_t characterId) const {
  for (const Hero& hero : heroes_) {
    if (hero.id() == characterId) return const_cast<Hero*>(&hero);
  }
  return nullptr;
}

Hero* World::find(const Follower& follower) const {
  for (const Hero& hero : heroes_) {
    // Compares addresses, not contents: the follower must be the very object inside its master's
    // character.
    if (hero.follower == &follower) return const_cast<Hero*>(&hero);
  }
  return nullptr;
}

void World::tell(const Packet& packet) const {
  for (const Hero& hero : heroes_) hero.send(packet);
}

// First clears away the hero this visitor had, then the same character under another connection,
// so that the new hero is the only one with its id. Stored values are then brought into range
// before they are used, the client gets its own data, and arrive puts the hero on the map last.
void World::enter(Visitor& visitor, Character& character) {
  if (visitor.hero) leave(*visitor.hero);
  if (Hero* elsewhere = find(character.id)) {
    elsewhere->visitor->showDialog("Nhân vật của bạn vừa vào game ở nơi khác");
    elsewhere->visitor->connection->finish();
    leave(*elsewhere);
  }
  if (!findMap(character.mapId)) character.mapId = MapId::village(character.race);
  // The task is checked before the step, because the next condition uses it as an index.
  if (character.task >= std::ssize(tasks())) character.task = 0;
  if (character.taskStep >= std::ssize(tasks()[character.task].steps))
    character.taskStep = character.taskCount = 0;
  Hero& hero = heroes_.emplace_back(character, &visitor);
  visitor.hero = &hero;
  hero.send(fullLoad(hero));
  hero.send(points(hero));
  hero.send(innate(character));
  hero.send(Packet(ServerCommand::MAX_STAMINA).int16(MOST_STAMINA));
  hero.send(Packet(ServerCommand::STAMINA).int16(hero.stamina));
  tellOfFollowers(hero);
  hero.send(news());
  hero.send(describeTask(character));
  for (const char* bar : {"KSkill", "OSkill", "CSkill"}) hero.send(skillSlots(character, bar));
  wearSign(hero, visitor.game.clans.of(hero.id()));
  sendClan(visitor.game, hero);
  Zone& zone = this->zone(character.mapId, 0);
  // An x of 0 stands for no stored place and gives the map's start. Anything else is kept 60 away
  // from both edges, so 20 becomes 60.
  hero.x = std::clamp(character.x == 0 ? zone.map.startX : character.x, 60, zone.map.width() * TILE - 60);
  hero.y = zone.map.groundY(hero.x);
  arrive(hero, zone, Arrival::plain);
}

// Destroys the hero, so the reference is dead for the caller afterwards. The visitor's pointer is
// cleared before that, or it would point to a freed object.
void World::leave(Hero& hero) {
  depart(hero);
  if (hero.visitor) hero.visitor->hero = nullptr;
  heroes_.remove_if([&](const Hero& other) { return &other == &hero; });
}

// Undoes all ties of the hero to its zone and leaves zone null until arrive sets it again. A
// second call does nothing.
void World::depart(Hero& hero) {
  if (!hero.zone) return;
  // Companions are separate heroes in the same zone, so they go with their master; arrive lets
  // them appear again in the new place.
  for (const Follower* follower : {&hero.character.disciple, &hero.character.partner}) {
    if (Hero* companion = find(*follower)) leave(*companion);
  }
  for (const int32_t partner : {hero.duelWith, hero.offer.with}) {
    if (Hero* left = find(partner)) left->inform(hero.character.name + " đã rời đi");
  }
  if (Hero* enemy = find(hero.duelWith)) endDuel(*enemy);
  endDuel(hero);
  endTrade(*this, hero);
  leaveSpellsBehind(hero);
  // Taken off the list before the zone is told, so the hero gets no packet about its own removal.
  std::erase(hero.zone->heroes, &hero);
  hero.zone->tell(Packet(ServerCommand::CHAR_REMOVE).int32(hero.id()));
  for (Mob& mob : hero.zone->mobs) {
    // A mob would otherwise stay angry at somebody who is no longer here.
    if (mob.angryAt == hero.id()) mob.angryAt = 0;
  }
  hero.zone = nullptr;
}

// Copies the newcomer into the list and returns the copy, which is the one to use from then on.
// The newcomer must already have its zone and place, and its Character must outlive the copy.
Hero& World::bring(const Hero& newcomer) {
  Hero& hero = heroes_.emplace_back(newcomer);
  hero.zone->heroes.push_back(&hero);
  hero.zone->tell(appearance(hero, Arrival::plain));
  hero.zone->tell(pace(hero));
  return hero;
}

void World::showFollower(Hero& master, const Follower& follower) {
  // The old figure goes first, so calling this again after a change replaces it instead of adding
  // a second one. It also makes a follower who should not be seen disappear.
  if (Hero* before = find(follower)) leave(*before);
  if (!isSeen(follower)) return;
  const Character who = asCharacter(master.character, follower);
  // The map keeps the character at a fixed address, which the hero's reference relies on.
  Hero companion(followers_.insert_or_assign(who.id, who).first->second, nullptr);
  companion.master = &master;
  companion.follower = &follower;
  companion.zone = master.zone;
  const Hero::Place place = placeBehind(companion, master.zone->map.width() * TILE);
  companion.x = place.x;
  companion.y = place.y;
  bring(companion);
}

// Expects x and y to be set already and the hero to be in no zone's list.
void World::arrive(Hero& hero, Zone& zone, Arrival arrival) {
  hero.zone = &zone;
  hero.inAir = false;
  hero.character.mapId = zone.map.id;
  hero.character.x = hero.x;
  const int ground = hero.y;
  if (arrival == Arrival::ship) hero.y = 5;  // clients see the ship come down from there
  hero.send(mapEntry(hero, arrival));
  zone.tell(appearance(hero, arrival));
  zone.tell(pace(hero));
  // The height of the ship was meant only for the packets above; from here on the hero stands on
  // the ground again.
  hero.y = ground;
  hero.arrivedAt = {hero.x, hero.y};
  for (const Hero* other : zone.heroes) {
    hero.send(appearance(*other, Arrival::plain));
    hero.send(pace(*other));
  }
  // Joins the list only now: earlier, it would have received its own appearance from zone.tell and
  // from the loop above.
  zone.heroes.push_back(&hero);
  showMember(hero);
  for (const Follower* follower : {&hero.character.disciple, &hero.character.partner})
    showFollower(hero, *follower);
}

void World::travel(Hero& hero, int mapId, int zone, int from, Arrival arrival) {
  depart(hero);
  Zone& next = this->zone(mapId, zone);
  const MapPlan& map = next.map;
  hero.x = map.startX;
  hero.y = map.startY;
  // Looks for the exit that leads back to where the hero came from, so it steps out of the
  // matching gate. Without one, as with -1, it stays at the map's start.
  for (const Exit& exit : map.exits) {
    if (exit.to != from) continue;
    hero.x = exit.x;
    hero.y = exit.y;
  }
  arrive(hero, next, arrival);
}

static void putAt(Hero& hero, int x, int y) {
  // A step straight up or down keeps the heading.
  if (x != hero.x) hero.heading = x < hero.x ? -1 : 1;
  hero.x = hero.character.x = x;
  hero.y = y;
  hero.zone->tell(Packet(ServerCommand::CHAR_MOVE).int32(hero.id()).int16(x).int16(y), &hero);
}

static void payForFlight(Hero& hero) {
  if (hero.character.worn[7]) return;  // its mount carries it
  const int64_t price = flightPrice(hero.character.baseMp, hero.strengthOf(SkillId::TRANSFORM) > 0);
  // Flight is never refused for lack of KI; the rest is simply used up.
  hero.mp = std::max<int64_t>(hero.mp - price, 0);
}

void move(Visitor& visitor, const Request& request) {
  Hero* hero = visitor.hero;
  if (!hero || !hero->alive()) return;
  hero->inAir = request.number("inAir") == 1;
  // Until the hero's task reaches FLIGHT, being in the air costs nothing.
  if (hero->inAir && tasks()[hero->character.task].id >= TaskId::FLIGHT) payForFlight(*hero);
  putAt(*hero, static_cast<int>(request.number("x")), static_cast<int>(request.number("y", hero->y)));
}

// Steps and clocks of client and server differ a little, so somebody just beside a gate may pass, too.
void passGate(Visitor& visitor, const Request&) {
  constexpr int tolerance = 60;
  Hero* hero = visitor.hero;
  if (!hero) return;
  const MapPlan& map = hero->zone->map;
  for (const Exit& exit : map.exits) {
    Area area = exit.area;
    // Widens the gate on every side: one from 100 to 124 lets heroes pass from 40 to 184.
    area = {area.left - tolerance, area.top - tolerance, area.right + tolerance, area.bottom + tolerance};
    if (area.holds(hero->x, hero->y))
      return visitor.game.world.travel(*hero, exit.to, hero->zone->number, map.id);
  }
  hero->send(Packet(ServerCommand::RESET_POINT).int16(hero->x).int16(hero->y));  // stays where it is
}

void changeZone(Visitor& visitor, const Request& request) {
  Hero* hero = visitor.hero;
  if (!hero) return;
  const int64_t number = request.number("zone");
  if (number < 0 || number >= World::ZONES) return hero->inform("Khu vực này không có");
  visitor.game.world.travel(*hero, hero->zone->map.id, static_cast<int>(number), -1);
}

void sendZoneList(Visitor& visitor, const Request&) {
  if (!visitor.hero) return;
  constexpr int most = 15;
  Packet list(ServerCommand::OPEN_UIZONE);
  list.byte(World::ZONES);
  for (const Zone* zone : visitor.game.world.zonesOf(visitor.hero->zone->map.id)) {
    const int players = static_cast<int>(zone->heroes.size());
    // The second byte grades the crowd: 0 up to 7 players, 1 from 8 to 14, 2 from 15 on.
    list.byte(zone->number).byte(players < 8 ? 0 : players < most ? 1 : 2).byte(players).byte(most).byte(0);
  }
  visitor.send(list);
}

void sendMapTemplate(Visitor& visitor, const Request& request) {
  // The cast brings the number into 0 to 255, so -56 is read as map 200.
  const MapPlan* map = findMap(static_cast<uint8_t>(request.number("mapId")));
  if (!map) return;
  visitor.send(Packet(ServerCommand::NOT_MAP, NotMapSub::REQUEST_MAPTEMPLATE).bytes(map->file()));
}

void refreshWorld(Visitor& visitor, const Request&) {
  if (!visitor.hero) return;
  Hero& hero = *visitor.hero;
  // Taken out and cleared at once, so only the first refresh after an arrival can put the hero
  // back. If a late step from the old map moved it from x 60 to 900, it returns to 60 and the
  // others are told.
  const auto place = std::exchange(hero.arrivedAt, std::nullopt);
  if (place) hero.inAir = false;
  if (place && (hero.x != place->x || hero.y != place->y)) putAt(hero, place->x, place->y);
  for (const Hero* other : hero.zone->heroes) {
    if (other != &hero) visitor.send(appearance(*other, Arrival::plain));
  }
}

}  // namespace practice
