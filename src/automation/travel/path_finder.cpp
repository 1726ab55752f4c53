/*
 * Finds a route by trying all the ways through the graph that repeat no map, going deeper from the
 * last map and stepping back afterwards. Each way that reaches the target is compared with the
 * best so far. The graph must stay unchanged during the search.
 */
#include "automation/travel/path_finder.h"

#include <algorithm>

#include "automation/travel/map_graph.h"

namespace {

// Looks at every way that passes no map twice, in the order of the edges, and keeps the first of the best.
class Search {
 public:
  Search(const MapGraph& graph, int target) : graph_(graph), target_(target) {}

  PathFinder::Route from(int start) {
    route_.push_back(start);
    extend();
    return best_;
  }

 private:
  void extend() {
    const int last = route_.back();
    if (last == target_) return compare();
    const std::vector<MapNext>* edges = graph_.neighbours(last);
    if (!edges) return;
    for (const MapNext& edge : *edges) {
      // Without this check, gates that lead both ways would make the search endless.
      if (std::ranges::find(route_, edge.MapID) != route_.end()) continue;
      route_.push_back(edge.MapID);
      extend();
      route_.pop_back();
    }
  }

  void compare() {
    const bool detour = PathFinder::hasDetour(route_);
    // A way without the detour wins at any length: 12 maps without it beat 4 with it. Equal ways
    // keep the earlier one.
    const bool isBetter = best_.empty() || detour < bestHasDetour_ ||
                          (detour == bestHasDetour_ && route_.size() < best_.size());
    if (!isBetter) return;
    best_ = route_;
    bestHasDetour_ = detour;
  }

  const MapGraph& graph_;
  const int target_;
  PathFinder::Route route_, best_;
  bool bestHasDetour_ = false;
};

}  // namespace

PathFinder::Route PathFinder::findPath(const MapGraph& graph, int start, int target) {
  return Search(graph, target).from(start);
}

bool PathFinder::hasDetour(const Route& route) {
  // Adding to i, not subtracting from the size, keeps routes shorter than three maps from wrapping
  // round.
  for (size_t i = 0; i + 2 < route.size(); i++) {
    if (route[i] >= 27 && route[i] <= 29 && route[i + 1] == 102 && route[i + 2] == 24) return true;
  }
  return false;
}
