/*
 * Moves the player at once to an exit chosen by side. Each press works the exits out anew from the
 * gates of the current map, so nothing carries over from the last one; a side without a gate leads
 * to the ground there instead. Two ranges of maps are handled apart: one ignores the keys, the
 * other has its middle exit at an NPC.
 */
#include "automation/travel/exit_walker.h"

#include "automation/jump.h"
#include "base/clock.h"
#include "net/map_id.h"
#include "world/char/own_char.h"
#include "world/map/tile_map.h"
#include "world/map/waypoint.h"
#include "world/map_things.h"
#include "world/npc/npc_char.h"

namespace {
constexpr int EDGE = 60, INSIDE = 15;

bool isBetween(int value, int first, int last) { return value >= first && value <= last; }
}  // namespace

void ExitWalker::enterMap() { arrivedAt_ = Clock::currentTimeMillis(); }

// On a slow line, players press again before the next map comes: that doesn't lead on from there.
void ExitWalker::walkToExit(Kind kind) {
  constexpr int64_t unseen = 400;  // ms
  if (!Clock::hasElapsed(arrivedAt_, unseen)) return;
  const TileMap& map = TileMap::instance();
  if (isBetween(map.mapId, MapId::CLOUD_DECK, MapId::TOWER_FOOT)) return;
  if (isBetween(map.mapId, 85, 91)) return specialMapExit(kind);
  findExits();
  const Point exit = kind == LEFT ? leftExit_ : kind == RIGHT ? rightExit_ : middleExit_;
  // An unset point stays at 0, 0. On a map 1000 pixels wide, a missing right exit gives x = 940,
  // and a missing middle one x = 500.
  if (!exit.isSet()) {
    const int x = kind == LEFT ? EDGE : kind == RIGHT ? map.pixelWidth - EDGE : map.pixelWidth / 2;
    return jumpTo(x, groundY(x));
  }
  jumpTo(exit.x, exit.y);
  // Left and right only place the player at the gate; the middle exit also asks to pass.
  if (kind != MIDDLE) return;
  if (const Waypoint* gate = Char::getOwnChar().gateAtFeet()) gate->requestPassage();
}

void ExitWalker::findExits() {
  const TileMap& map = TileMap::instance();
  leftExit_ = middleExit_ = rightExit_ = {};
  const auto fromLeft = [](const Waypoint& gate) { return Point{gate.minX + INSIDE, gate.maxY}; };
  const auto fromRight = [](const Waypoint& gate) { return Point{gate.maxX - INSIDE, gate.maxY}; };
  if (map.gates.size() == 2) {
    const Waypoint &first = *map.gates[0], &second = *map.gates[1];
    // With both gates at the same edge their positions don't tell left from right, so the order of
    // the list does. Otherwise the smaller maxX is left: gates ending at 500 and 30 are swapped.
    const bool isOneEdge = (first.maxX < EDGE && second.maxX < EDGE) ||
                           (first.minX > map.pixelWidth - EDGE && second.minX > map.pixelWidth - EDGE);
    const bool inOrder = isOneEdge || first.maxX < second.maxX;
    leftExit_ = fromLeft(inOrder ? first : second);
    rightExit_ = fromRight(inOrder ? second : first);
    return;
  }
  // With several gates in one zone, the last in the list wins.
  for (const auto& gate : map.gates) {
    if (gate->maxX < EDGE) {
      leftExit_ = fromLeft(*gate);
    } else if (gate->maxX > map.pixelWidth - EDGE) {
      rightExit_ = fromRight(*gate);
    } else {
      middleExit_ = fromLeft(*gate);
    }
  }
}

// Searches downwards in steps of one tile and stops two pixels above the first tile that can be
// stood on; without one, it gives the top of the bottom row.
int ExitWalker::groundY(int x) {
  constexpr int first = 74;
  const TileMap& map = TileMap::instance();
  const int last = map.pixelHeight - TileMap::TILE_SIZE;
  for (int y = first; y <= last; y += TileMap::TILE_SIZE) {
    if (map.tileTypeAtPixelHas(x, y, Standable)) return y - 2;
  }
  return last;
}

void ExitWalker::specialMapExit(Kind kind) {
  const int width = TileMap::instance().pixelWidth;
  if (kind != MIDDLE) {
    const int x = kind == LEFT ? EDGE : width - EDGE;
    return jumpTo(x, groundY(x));
  }
  // The first fitting NPC is taken and focused; without one the player stays put.
  for (const NpcPtr& npc : MapThings::instance().npcs) {
    if (!isBetween(npc->templateId(), 30, 36)) continue;
    Char::getOwnChar().setFocus(npc);
    return jumpTo(npc->x, npc->y - 3);
  }
}
