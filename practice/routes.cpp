/*
 * Lets people such as ship captains take a hero to another map. offerRoutes picks the routes of
 * one person on one map from the table and inserts them into that person's menu as choices;
 * choosing one leads to takeAlong, directly or through a second menu. The choices keep pointers to
 * table rows, which works because routes() returns one list that lasts as long as the program.
 */
#include "practice/routes.h"

#include <algorithm>
#include <map>
#include <string>

#include "net/map_id.h"
#include "practice/world.h"
#include "texts/map_names.h"

namespace practice {

namespace {

bool isCaptain(int npc) { return npc >= 10 && npc <= 12; }

void takeAlong(World& world, Hero& hero, const Route& route) {
  // OWN_STATION depends on who travels, so it is resolved only now and not when the menu is built.
  const int to = route.to == OWN_STATION ? MapId::station(hero.character.race) : route.to;
  if (!isCaptain(route.npc)) return world.travel(hero, to, 0, -1, Arrival::flash);
  // Everybody sees the ship; the passenger's client reads on once it has left the map.
  hero.zone->tell(Packet(ServerCommand::SHIP_TRAVEL).int32(hero.id()).byte(1));
  // Must follow the message above, which goes to the zone the hero is leaving.
  world.travel(hero, to, 0, -1, Arrival::ship);
}

std::string captionOf(const Route& route) {
  if (!route.caption.empty()) return std::string(route.caption);
  // Has to come before the lookups below, since OWN_STATION is -1 and no index into the names.
  if (route.to == OWN_STATION) return "Về trạm";
  const bool station = route.to >= MapId::station(0) && route.to <= MapId::station(2);
  return station ? "Trạm\n" + std::string(PLANETS[route.to - MapId::station(0)])
                 : std::string(MAP_NAMES[route.to]);
}

Choice choiceOf(const Route& route) {
  // Holds the row's address until the player chooses, so a temporary Route must not be passed in.
  return {captionOf(route), [way = &route](World& world, Hero& hero) { takeAlong(world, hero, *way); }};
}

// One place to go, or a menu of its own for all that lie behind the same entry.
Choice choiceOf(int npc, const std::vector<const Route*>& ways) {
  // The number of entries in the first row decides for the whole group, so rows with a single
  // entry need a first number of their own for each person and map.
  if (ways[0]->entries.size() == 1) return choiceOf(*ways[0]);
  // Copies the list of pointers, because offerRoutes' own list is gone by the time the player
  // chooses. The second menu follows table order and doesn't read the second number: on map 48,
  // {3, 0} must stand before {3, 1}.
  return {"Đi xa", [=](World&, Hero& hero) {
            std::vector<Choice> places;
            for (const Route* way : ways) places.push_back(choiceOf(*way));
            ask(hero, npc, "Đi đâu đây?", std::move(places));
          }};
}

}  // namespace

const std::vector<Route>& routes() {
  // clang-format off
  static const std::vector<Route> all = {
      {24, 10, {0}, 25},
      {24, 10, {1}, 26},
      {24, 10, {2}, 84},
      {25, 11, {0}, 24},
      {25, 11, {1}, 26},
      {25, 11, {2}, 84},
      {26, 12, {0}, 24},
      {26, 12, {1}, 25},
      {26, 12, {2}, 84},
      {68, 12, {0}, 19},
      {84, 10, {0}, OWN_STATION},
      {19, 12, {0}, 109},
      {19, 12, {1}, 68},

      {0, 49, {0}, 122},
      {122, 49, {0}, 0},
      {0, 67, {3, 0}, 149},
      {149, 67, {0}, 0},
      {19, 53, {0}, 126},
      {126, 53, {0}, 19},
      {24, 63, {0}, 139},
      {139, 63, {0}, 24},
      {139, 63, {1}, 25},
      {139, 63, {2}, 26},
      {27, 25, {0}, 53},
      {28, 38, {1}, 102, "Đến\nTương Lai"},
      {102, 38, {1}, 24},
      {45, 19, {3}, 48},
      {48, 20, {3, 0}, 45},
      {48, 20, {3, 1}, 50},
      {50, 44, {0}, 48},
      {52, 23, {3}, 129, "Giải đấu\nVõ Thuật"},
      {129, 23, {0}, 52},
      {80, 60, {0}, 131, "Đến\nQuelmor"},
      {80, 60, {1}, 160},
      {131, 60, {0}, 80},
      {160, 60, {0}, 80},
  };
  // clang-format on
  return all;
}

void offerRoutes(std::vector<Choice>& menu, int map, int npc) {
  // The map's ascending order matters: lower entries go in first, so a later insertion doesn't
  // push them from their places.
  std::map<int, std::vector<const Route*>> ways;  // by their first entry
  for (const Route& route : routes()) {
    if (route.from == map && route.npc == npc) ways[route.entries[0]].push_back(&route);
  }
  for (const auto& [entry, behind] : ways) {
    // An entry beyond the end is appended: with two items in the menu, entry 3 lands at index 2.
    // Items already at the place move down.
    const auto place = menu.begin() + std::min<int>(entry, std::ssize(menu));
    menu.insert(place, choiceOf(npc, behind));
  }
}

}  // namespace practice
