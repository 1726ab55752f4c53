/*
 * Checks that travels find their way, from the map graph up to gates, people and capsules. Some
 * tests ask the path finder alone or compare it with the practice server's plans. Others play:
 * they start a travel, let frames pass and look at where the character stands or what was sent to
 * the server. The controller's travel runs as the routine "travel", which several tests stop by
 * hand so that the next travel starts afresh.
 */
#include <queue>
#include <set>

#include "automation/mod_settings.h"
#include "automation/travel/map_graph.h"
#include "automation/travel/path_finder.h"
#include "automation/travel/travel_controller.h"
#include "base/coroutine_runner.h"
#include "practice/routes.h"
#include "support/bare_client_test.h"
#include "support/playing_test.h"
#include "support/world_test.h"
#include "texts/map_names.h"
#include "world/char/own_char.h"
#include "world/item/item.h"
#include "world/map/tile_map.h"
#include "world/map/waypoint.h"
#include "world/map_things.h"
#include "world/npc/npc_char.h"

namespace {

using Routes = BareClientTest;

// Everywhere that gates and people lead to.
std::set<int> reachedFrom(int map) {
  // A breadth-first search over the plans. A map enters the queue only when it is new to the set,
  // so rings of maps come to an end. Each map reached must have a plan, since the result of
  // findMap is used unchecked.
  std::set<int> seen = {map};
  std::queue<int> next({map});
  for (; !next.empty(); next.pop()) {
    const auto go = [&](int to) {
      if (seen.insert(to).second) next.push(to);
    };
    for (const practice::Exit& exit : practice::findMap(next.front())->exits) go(exit.to);
    for (const practice::Route& route : practice::routes()) {
      // OWN_STATION is a marker and not the number of a map, so map 24 takes its place before the
      // search goes on.
      if (route.from == next.front()) go(route.to == practice::OWN_STATION ? 24 : route.to);
    }
  }
  return seen;
}

}  // namespace

TEST_F(Routes, AreTheShortestWithoutTheDetour) {
  Char::getOwnChar().race = 0;
  MapGraph& graph = MapGraph::instance();
  graph.build();
  // Each row is a whole expected path with both ends in it, and its first and last map are the
  // question. From 5 to 5 the path is just {5}, which differs from the empty path for a goal out
  // of reach.
  const std::vector<PathFinder::Route> routes = {
      {27, 3, 2, 24}, {0, 122, 123, 124}, {45, 48, 50}, {7, 8, 9, 25, 26, 16, 15, 14}, {5}};
  for (const auto& route : routes) EXPECT_EQ(PathFinder::findPath(graph, route.front(), route.back()), route);
  EXPECT_EQ(PathFinder::findPath(graph, 129, 0), PathFinder::Route{});
  // The character has race 0 here. With race 1, as in the capsule test below, a travel to 22 does
  // begin.
  EXPECT_EQ(PathFinder::findPath(graph, 0, 22), PathFinder::Route{}) << "the home of another race";
}

TEST_F(Routes, LeadBackToTheVillageFromEveryPlaceOfTheTravelMenu) {
  MapGraph& graph = MapGraph::instance();
  graph.buildGroups();
  for (const GroupMap& group : graph.groups) {
    for (const int map : group.IdMaps)
      EXPECT_TRUE(reachedFrom(map).contains(0)) << group.NameGroup << " " << map;
  }
}

TEST_F(Routes, EndBesideTheGatesThatTakeWhoeverTouchesThem) {
  TileMap& map = TileMap::instance();
  OwnChar& own = Char::getOwnChar();
  for (const practice::MapPlan& plan : practice::mapPlans()) {
    map.mapId = plan.id;
    map.pixelHeight = plan.rows * practice::TILE;
    // Gates of the plan before would otherwise still stand on this map.
    map.gates.clear();
    // The points to try are the start of the map and the one that comes with each exit. They are
    // collected first and tried only when all gates stand, because a point may touch a gate other
    // than its own.
    std::vector<std::pair<int, int>> arrivals = {{plan.startX, plan.startY}};
    for (const practice::Exit& exit : plan.exits) {
      const practice::Area& area = exit.area;
      const bool isDoor = exit.kind != practice::Exit::EDGE;
      Waypoint::add(area.left, area.top, area.right, area.bottom, isDoor, exit.kind == practice::Exit::HOME,
                    "");
      arrivals.emplace_back(exit.x, exit.y);
    }
    for (const auto& [x, y] : arrivals) {
      own.x = x;
      own.y = y;
      EXPECT_FALSE(own.isAtTouchExit()) << "map " << plan.id << " at " << x << ", " << y;
    }
  }
}

struct PlayedRoutes : PlayingTest {};

TEST_F(PlayedRoutes, LeadOverEveryoneWhomTheGraphNames) {
  constexpr int lastOfTheSamePerson = 160;  // the graph names the entry of 131 for it
  MapGraph::instance().build();
  // This is a copy, so the loops stay valid whatever the travels do to the graph.
  const auto edges = MapGraph::instance().edges;
  std::set<std::pair<int, int>> tried;
  const TileMap& map = TileMap::instance();
  for (const auto& [from, neighbours] : edges) {
    for (const MapNext& next : neighbours) {
      if (next.Type != TypeMapNext::NpcMenu || next.MapID == lastOfTheSamePerson) continue;
      // Several entries may lead from one map to the same neighbour. The set lets each pair be
      // travelled once.
      if (!tried.emplace(from, next.MapID).second) continue;
      goTo(from);
      TravelController& travel = TravelController::instance();
      // On a busy machine the answers may come after the travel has given up: then it begins again.
      EXPECT_TRUE(waitUntil([&] {
        const bool isThere = map.mapId == next.MapID;
        if (!isThere && !travel.travelActive) travel.startTravel(next.MapID);
        return isThere;
      })) << from
          << " to " << next.MapID;
      travel.stopTravel();
      // A routine that still rests keeps its name, and the runner refuses a second one of the same
      // name.
      CoroutineRunner::instance().stop("travel");  // it would rest there for a while
    }
  }
}

TEST_F(WorldTest, KeysLeadToEitherOfTwoGates) {
  constexpr int inside = 15, wide = 40, holyLand = 85, guide = 30, edge = 60;
  const int end = TileMap::instance().pixelWidth;
  const struct {
    const char* what;
    // Gates are 40 wide and a key leads 15 inside the outer border. Two gates at 0 therefore give
    // 15 for the left key and 40 - 15 = 25 for the right one, so both keys stay useful on a single
    // spot.
    int first, second;  // where they begin
    int left, right;    // where the keys lead
  } places[] = {{"one on each side", 0, end - wide, inside, end - inside},
                {"the right one comes first", end - wide, 0, inside, end - inside},
                {"one over the other", 0, 0, inside, wide - inside}};
  // Heard after each key, this brings the character back to 10 tiles from the left, so the second
  // key doesn't start from the gate that the first one reached.
  const auto closed = practice::Packet(ServerCommand::RESET_POINT).int16(10 * TILE).int16(GROUND);
  for (const auto& [what, first, second, left, right] : places) {
    SCOPED_TRACE(what);
    TileMap::instance().gates.clear();
    for (const int x : {first, second}) Waypoint::add(x, GROUND - 50, x + wide, GROUND, false, false, "Rừng");
    press("j");
    EXPECT_EQ(own.x, left);
    hear(closed);
    press("l");
    EXPECT_EQ(own.x, right);
    hear(closed);
  }
  // Without gates the keys for left and right lead to 60 from either border of the map.
  TileMap::instance().gates.clear();
  TileMap::instance().mapId = holyLand;
  // Two people stand there, with the kinds 29 and 30, and the one of kind 30 is added last. The
  // key "k" must pass over the nearer one, go to the guide and take him into focus.
  for (const int kind : {guide - 1, guide}) {
    const auto npc = std::make_shared<NpcChar>(0, 1, own.x + 10 * kind, GROUND, 0, 0);
    npc->tmpl = std::make_shared<NpcTemplate>();
    npc->tmpl->id = kind;
    things.npcs.push_back(npc);
  }
  const NpcPtr npc = things.npcs.back();
  for (const auto& [key, x] : {std::pair{"j", edge}, {"l", end - edge}, {"k", npc->x}}) {
    press(key);
    EXPECT_EQ(own.x, x) << key;
  }
  EXPECT_EQ(own.focus.npc.lock(), npc);
}

TEST_F(WorldTest, OfTwoGatesOfOneNameATravelTakesTheLast) {
  // Both gates bear the name of the goal, so the name alone can't decide. They are 60 wide, and
  // the character should end near the middle of the second: 25 tiles + 30.
  constexpr int from = 123, to = 124, first = 15 * TILE, last = 25 * TILE;
  ModSettings::instance().automationActive = true;
  TileMap::instance().mapId = from;
  for (const int x : {first, last})
    Waypoint::add(x, GROUND - 50, x + 60, GROUND, false, false, std::string(MAP_NAMES[to]));
  TravelController::instance().startTravel(to);
  steps(5);
  EXPECT_NEAR(own.x, last + 30, 5);
  CoroutineRunner::instance().stop("travel");
}

TEST_F(WorldTest, ACapsuleShortensATravelHoweverItsListNamesThePlace) {
  constexpr int capsule = 193, valley = 77, home = 22, station = 25;
  own.race = 1;
  ModSettings::instance().automationActive = true;
  const auto item = std::make_shared<Item>();
  item->tmpl = std::make_shared<ItemTemplate>(ItemTemplate{.id = capsule});
  own.bagItems = {item};
  // Two places have the valley's name; the last capsule went off there.
  const std::string list[] = {"Về nhà", "Về chỗ cũ: " + std::string(MAP_NAMES[valley]),
                              std::string(MAP_NAMES[24])};
  const struct {
    int from, to, row;
  } travels[] = {{valley, station, 2}, {valley, home, 0}, {home, valley, 1}};
  for (const auto& [from, to, row] : travels) {
    SCOPED_TRACE(to);
    TileMap::instance().mapId = from;
    TravelController::instance().startTravel(to);
    steps(5);
    // The two exact comparisons work because asked() hands out only what was sent since it was
    // last called. First the capsule is used, and the choice follows only after the list of places
    // has come.
    EXPECT_EQ(asked(), Lines{"useItem action=0 index=0 place=1"});
    practice::Packet places(ServerCommand::MAP_TRANSPORT);
    places.byte(std::ssize(list));
    for (const std::string& name : list) places.text(name).text("");
    hear(places);
    const std::string choice = "selectTransportDestination index=" + std::to_string(row);
    steps(5);
    EXPECT_EQ(asked(), Lines{choice});
    CoroutineRunner::instance().stop("travel");  // it would rest there for a while
  }
  // Stopping the routine leaves the travel marked as active. The server's refusal is what clears
  // the mark here.
  EXPECT_TRUE(TravelController::instance().travelActive);
  hear(practice::Packet(ServerCommand::SERVER_INFO_LINE).text("Bạn chưa thể đến khu vực này"));
  EXPECT_FALSE(TravelController::instance().travelActive);
}
