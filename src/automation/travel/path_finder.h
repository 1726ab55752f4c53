#pragma once

#include <vector>

class MapGraph;

// Finds the best way over the map graph: without the long detour if possible, then the shortest.
class PathFinder {
 public:
  using Route = std::vector<int>;

  // From `start` to `target`, both included; empty when there is no way.
  static Route findPath(const MapGraph& graph, int start, int target);
  static bool hasDetour(const Route& route);
};
