/*
 * Builds the map graph for a character of race 0 and compares whole routes, both ends included.
 */
#include "support/bare_client_test.h"
#include "travel/map_graph.h"
#include "travel/path_finder.h"
#include "world/char/char.h"

using Routes = BareClientTest;

TEST_F(Routes, AreTheShortestWithoutTheDetour) {
  Char::getOwnChar().race = 0;
  MapGraph& graph = MapGraph::instance();
  graph.build();
  const std::vector<PathFinder::Route> routes = {
      {27, 3, 2, 24}, {0, 122, 123, 124}, {45, 48, 50}, {7, 8, 9, 25, 26, 16, 15, 14}, {5}};
  // A route to the map one stands on is that map alone, as {5} shows; no way gives an empty route.
  for (const auto& route : routes) EXPECT_EQ(PathFinder::findPath(graph, route.front(), route.back()), route);
  EXPECT_EQ(PathFinder::findPath(graph, 129, 0), PathFinder::Route{});
  EXPECT_EQ(PathFinder::findPath(graph, 0, 22), PathFinder::Route{}) << "the home of another race";
}
