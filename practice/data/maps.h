#pragma once

#include <string>
#include <vector>

#include "engine/bytes.h"

namespace practice {

constexpr int TILE = 24;  // pixels

struct Area {
  int left = 0, top = 0, right = 0, bottom = 0;
  bool holds(int x, int y) const { return x >= left && x <= right && y >= top && y <= bottom; }
};

// A way out of a map.
struct Exit {
  enum Kind {
    EDGE,  // whoever walks there leaves
    DOOR,  // one goes in on purpose
    HOME   // a door that only its own people find
  };
  Kind kind = EDGE;
  int to = 0;
  Area area;
  int x = 0, y = 0;  // where one stands who comes from there
};

// A map with everything that stands on it. The ground itself is drawn under art/, like
// the houses and the trees.
struct MapPlan {
  int id = 0;
  int planet = 0;      // 0 to 2: whose land
  int tileSet = 0;     // from 1
  int background = 0;  // scenery
  int columns = 0, rows = 0;
  std::vector<int> ground;  // where feet stand, by column
  std::vector<Exit> exits;

  struct Standing {
    int kind, x, y;  // template of an NPC or a mob, place in pixels
  };
  std::vector<Standing> npcs, mobs;

  struct Decoration {
    int kind, column, row;
  };
  std::vector<Decoration> decorations;

  struct Animation {
    int effect, layer, x, y;
  };
  std::vector<Animation> animations;
  std::vector<int> weather;  // the kinds of what falls or drifts

  int startX = 0, startY = 0;  // for whoever comes through no gate

  int width() const { return columns; }
  int groundY(int x) const;
  Bytes file() const;  // as clients read it: size, then tile numbers row by row
};

// What a decoration looks like; maps name it by its place in the list.
struct DecorationKind {
  int image, layer, dx, dy;
};
const std::vector<DecorationKind>& decorationKinds();

// What tiles do to those who meet them; the same for every set.
struct TileFlag {
  int flag;
  std::vector<int> tiles;
};
const std::vector<TileFlag>& tileFlags();
constexpr int TILE_SETS = 18;

const std::vector<MapPlan>& mapPlans();
const MapPlan* findMap(int id);

}  // namespace practice
