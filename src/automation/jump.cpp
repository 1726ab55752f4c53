#include "automation/jump.h"

#include <algorithm>
#include <cstdlib>

#include "world/char/own_char.h"
#include "world/map/tile_map.h"
#include "world/map_things.h"
#include "world/npc/npc_char.h"

namespace {

// What one can stand on, with room above it; the map's last row when the column has nothing of the kind.
int lowestGround(int x) {
  const TileMap& map = TileMap::instance();
  const int lastRow = map.pixelHeight - TileMap::TILE_SIZE;
  for (int y = lastRow; y > 0; y -= TileMap::TILE_SIZE) {
    const bool isFree = !map.tileTypeAtPixelHas(x, y - TileMap::TILE_SIZE, Standable);
    if (isFree && map.tileTypeAtPixelHas(x, y, Standable)) return y;
  }
  return lastRow;
}

}  // namespace

void jumpTo(int x, int y) {
  OwnChar& own = Char::getOwnChar();
  for (const int step : {0, 1, 0}) {  // the server ignores a place that it has just been told
    own.placeAt(x, y + step);
    own.reportPlace();
  }
}

void jumpBy(int dx, int dy) {
  constexpr int edge = 10;
  const OwnChar& own = Char::getOwnChar();
  const int x = std::clamp(own.x + dx, edge, std::max(edge, TileMap::instance().pixelWidth - edge));
  const int y = std::max(own.y + dy, 0);
  jumpTo(x, dy > 0 ? std::min(y, lowestGround(x)) : y);
}

void jumpToNpc(int templateId) {
  constexpr int closeBy = 50;
  OwnChar& own = Char::getOwnChar();
  for (const NpcPtr& npc : MapThings::instance().npcs) {
    if (npc->templateId() != templateId || std::abs(npc->x - own.x) < closeBy) continue;
    jumpTo(npc->x, npc->y - 1);
    return own.setFocus(npc);
  }
}
