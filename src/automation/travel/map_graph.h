#pragma once

#include <map>
#include <string>
#include <vector>

#include "base/client.h"

// How to get from one map to the next.
enum class TypeMapNext {
  AutoWaypoint,  // through the gate that is named after the next map
  NpcMenu,       // Info: an NPC, then menu entries
  NpcPanel,      // Info: an NPC, a menu entry, a row of the destination list
  Position,
  Capsule  // Info: a row of the capsule's destination list
};

struct MapNext {
  int MapID = 0;
  TypeMapNext Type = TypeMapNext::AutoWaypoint;
  std::vector<int> Info;
};

// One entry of the travel menu.
struct GroupMap {
  std::string NameGroup;
  std::vector<int> IdMaps;
};

// Which map leads to which. The order of the edges decides between equally good routes.
class MapGraph {
 public:
  static MapGraph& instance() { return perClient<MapGraph>(); }

  std::vector<GroupMap> groups;
  std::map<int, std::vector<MapNext>> edges;  // by map

  void build();
  void buildGroups();
  void addEdge(int from, int to, TypeMapNext type, std::vector<int> info = {});
  const std::vector<MapNext>* neighbours(int mapId) const;
};
