/*
 * Holds the map data for travelling and turns it into directed edges. Fixed links over NPC menus
 * come first, then the gate chains in both directions, then the edges that depend on the player's
 * race and task. A search reads them through neighbours, and the travel adds capsule edges after
 * each build. The groups for the travel menu are built separately and don't affect routes.
 */
#include "automation/travel/map_graph.h"

#include "net/map_id.h"
#include "net/task_id.h"
#include "texts/map_names.h"
#include "world/char/own_char.h"
#include "world/map/tile_map.h"

namespace {

// Ways that lead over an NPC and its menu.
struct Link {
  // The first number is the NPC, the rest are menu entries chosen one after another: {48, 45, {20,
  // 3, 0}} asks NPC 20 on map 48 for entry 3, then entry 0. A link leads one way; the way back
  // needs its own.
  int from, to;
  std::vector<int> npcAndChoices;
};

const std::vector<Link>& links() {
  // clang-format off
  static const std::vector<Link> table = {
      {24, 25, {10, 0}},    {25, 24, {11, 0}},   {45, 48, {19, 3}},    {48, 45, {20, 3, 0}}, {48, 50, {20, 3, 1}},
      {50, 48, {44, 0}},    {24, 26, {10, 1}},   {26, 24, {12, 0}},    {25, 26, {11, 1}},    {26, 25, {12, 1}},
      {24, 84, {10, 2}},    {25, 84, {11, 2}},   {26, 84, {12, 2}},    {19, 68, {12, 1}},    {68, 19, {12, 0}},
      {80, 131, {60, 0}},   {27, 102, {38, 1}},  {28, 102, {38, 1}},   {29, 102, {38, 1}},   {102, 24, {38, 1}},
      {27, 53, {25, 0}},    {52, 129, {23, 3}},  {0, 149, {67, 3, 0}}, {139, 25, {63, 1}},   {139, 26, {63, 2}},
      {24, 139, {63, 0}},   {139, 24, {63, 0}},  {19, 126, {53, 0}},   {126, 19, {53, 0}},   {0, 122, {49, 0}},
      {80, 160, {60, 0}},
  };
  // clang-format on
  return table;
}

// Maps in a row, each joined to the next by gates.
const std::vector<std::vector<int>>& chains() {
  // A map may stand in several chains, which is how branches are made: 5 has 4 and 6 as neighbours
  // in the first chain and 29 in {5, 29}.
  static const std::vector<std::vector<int>> table = {
      {42, 0, 1, 2, 3, 4, 5, 6},
      {3, 27, 28, 29, 30},
      {2, 24},
      {1, 47, 46, 45},
      {5, 29},
      {47, 111},
      {53, 58, 59, 60, 61, 62, 55, 56, 54, 57},
      {53, 27},
      {43, 7, 8, 9, 11, 12, 13, 10},
      {11, 31, 32, 33, 34},
      {9, 25},
      {13, 33},
      {52, 44, 14, 15, 16, 17, 18, 20, 19},
      {17, 35, 36, 37, 38},
      {16, 26},
      {20, 37},
      {68, 69, 70, 71, 72, 64, 65, 63, 66, 67, 73, 74, 75, 76, 77, 81, 82, 83, 79, 80},
      {102, 92, 93, 94, 96, 97, 98, 99, 100, 103},
      {109, 108, 107, 110, 106},
      {109, 105},
      {109, 106},
      {106, 107},
      {108, 105},
      {131, 132, 133},
      {80, 105},
      {160, 161, 162, 163},
      {139, 140},
      {149, 147, 152, 151, 148},
      {122, 123, 124},
  };
  return table;
}

}  // namespace

// Null means that no edge leaves the map. The pointer holds only until the next build, which
// clears the edges.
const std::vector<MapNext>* MapGraph::neighbours(int mapId) const {
  const auto found = edges.find(mapId);
  return found == edges.end() ? nullptr : &found->second;
}

void MapGraph::addEdge(int from, int to, TypeMapNext type, std::vector<int> info) {
  edges[from].push_back({to, type, std::move(info)});
}

void MapGraph::build() {
  // Clearing also drops the capsule edges of an earlier map, whose rows no longer fit.
  edges.clear();
  // Links must come before chains: 27 to 53 is in both, and the step taker uses the first edge
  // that it finds, so the menu is used there.
  for (const Link& link : links()) addEdge(link.from, link.to, TypeMapNext::NpcMenu, link.npcAndChoices);
  for (const std::vector<int>& chain : chains()) {
    for (size_t i = 0; i < chain.size(); i++) {
      // Each inner map gets an edge back and one ahead, the ends just one: {5, 29} gives 5 to 29
      // and 29 to 5.
      if (i > 0) addEdge(chain[i], chain[i - 1], TypeMapNext::AutoWaypoint);
      if (i + 1 < chain.size()) addEdge(chain[i], chain[i + 1], TypeMapNext::AutoWaypoint);
    }
  }
  const OwnChar& own = Char::getOwnChar();
  const int village = MapId::village(own.race), home = MapId::home(own.race);
  addEdge(village, home, TypeMapNext::AutoWaypoint);
  addEdge(home, village, TypeMapNext::AutoWaypoint);
  addEdge(MapId::SPACE_MARKET, MapId::station(own.race), TypeMapNext::NpcMenu, {10, 0});
  // Depends on the task reached, so the graph has to be built again as the player gets on.
  if (own.currentTaskId() >= TaskId::FAR_COAST) addEdge(19, 109, TypeMapNext::NpcMenu, {12, 0});
}

void MapGraph::buildGroups() {
  // The whole list is assigned anew, so homes erased for one race come back when this runs for
  // another.
  groups = {
      {std::string(PLANETS[2]), {44, 23, 14, 15, 16, 17, 18, 20, 19, 35, 36, 37, 38, 26, 52, 84, 129}},
      {std::string(PLANETS[0]), {42, 21, 0,  1,   2,  3,  4,  5,  6,  27, 28, 29, 30, 47, 46,
                                 45, 48, 50, 111, 24, 53, 58, 59, 60, 61, 62, 55, 56, 54, 57}},
      {std::string(PLANETS[1]), {43, 22, 7, 8, 9, 11, 12, 13, 10, 31, 32, 33, 34, 25}},
      {"Vorrel",
       {68, 69, 70, 71, 72, 64, 65, 63, 66, 67, 73, 74, 75, 76, 77, 81, 82, 83, 79, 80, 131, 132, 133}},
      {"Tương Lai", {102, 92, 93, 94, 96, 97, 98, 99, 100, 103}},
      {"Hesk", {109, 108, 107, 110, 106, 105}},
      {"Ngũ Hành Sơn", {122, 123, 124}},
  };
  const int ownHome = MapId::home(Char::getOwnChar().race);
  for (GroupMap& group : groups) {
    std::erase_if(group.IdMaps, [&](int id) { return TileMap::isHome(id) && id != ownHome; });
  }
}
