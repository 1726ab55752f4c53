#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "core/bytes.h"

namespace practice {

constexpr int TILE = 24;  // pixels

// Tile numbers that every tile set draws in its own way.
enum Tile : uint8_t { AIR = 0, TURF = 1, SOIL = 2, PLANK = 3 };

// A way out of a map.
struct Exit {
  enum Kind {
    LEFT,
    RIGHT,  // the edge: whoever walks there leaves
    DOOR    // one goes in on purpose; only its own people find the door of a home
  };
  Kind kind;
  int to;
  int column = 0;  // of a door
};

// A map with everything that stands on it.
struct MapPlan {
  int id;
  int planet;               // 0 to 2: whose land
  int tileSet;              // from 1
  int background;           // scenery
  std::string_view ground;  // one digit per column: how many tiles high

  struct Plank {
    int column, height, length;
  };
  std::vector<Plank> planks;

  std::vector<Exit> exits;

  struct Standing {
    int kind, column;  // template of an NPC or a mob
  };
  std::vector<Standing> npcs, mobs;

  static constexpr int HEIGHT = 24;  // tiles
  int width() const { return static_cast<int>(ground.size()); }
  int groundY(int x) const;  // where feet stand, in pixels
  Bytes tiles() const;       // row by row

  struct Area {
    int left, top, right, bottom;
    bool holds(int x, int y) const { return x >= left && x <= right && y >= top && y <= bottom; }
  };
  Area areaOf(const Exit& exit) const;
};

const std::vector<MapPlan>& mapPlans();
const MapPlan* findMap(int id);

}  // namespace practice
