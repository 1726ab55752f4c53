#include <algorithm>
#include <cstdlib>

#include "net/flight.h"
#include "sound/sound_cues.h"
#include "ui/game_canvas.h"
#include "world/char/own_char.h"
#include "world/map/tile_map.h"

// How the own character runs, jumps, flies and lands: it slows down by itself, stops at walls, and the server
// hears where it is.

namespace {

constexpr int TILE = TileMap::TILE_SIZE;

const TileMap& map() { return TileMap::instance(); }

int towardZero(int v) { return v > 0 ? v - 1 : v < 0 ? v + 1 : 0; }

}  // namespace

void OwnChar::snapToWall() {
  x = heading() == 1 ? TileMap::snapToTile(x + halfWidth) - halfWidth
                     : TileMap::snapToTile(x - halfWidth - 1) + halfWidth + TILE;
  vx = 0;
}

void OwnChar::updateRun() {
  stepRun(vx);
  if (wallAhead(halfHeight)) snapToWall();
  vx = towardZero(vx);
  if (vx == 0) {
    if (x != sentX) reportPlace();
    state = CharState::Stand;
  }
  if (!standsOnGround()) {
    reportPlace();
    hoverTicks = 0;
    frame = 7;
    state = CharState::Fall;
    vx = direction * 3;
  }
  leaveTracks();
}

void OwnChar::updateJump() {
  if (bumpHead()) return GameCanvas::instance().clearKeyHold();  // a step later the head may be through
  rise();
  if (vy == 0) startFlying();
  if (leaveThroughExit()) return;
  frame = 7;
}

void OwnChar::updateFall() { fall(); }

void OwnChar::land() {
  Char::land();
  flightStartY = 0;
  state = CharState::Stand;
  SoundCues::instance().cueStepQuiet();
  reportPlace();
}

void OwnChar::startFlying() {
  vy = stateTick = 0;
  state = CharState::Fly;
  flightStartY = y;
  vx = direction * 4;
  y = TileMap::snapToTile(y) + TILE / 2;
  reportIfFar();
}

void OwnChar::updateFly() {
  if (endFlightUnderCeiling()) return;
  if (++stateTick > 8) stateTick = 0;
  frame = 8;
  steerFlight();
  if (wallAhead(1)) {
    snapToWall();
    if (vy == 0) moveTarget.reset();
  }
  moveAside(vx, [this] { return wallAhead(1); });
  flyOn();
  slowFlight();
}

void OwnChar::steerFlight() {
  if (std::abs(vx) > 4) return;
  frame = 7;
  if (!moveTarget) {
    vy = std::clamp(vy, 0, 16);
    return;
  }
  const int dx = std::abs(moveTarget->x - x), dy = std::abs(moveTarget->y - y);
  if (dy * 10 < dx || (dy < dx && dy > 32 && dx > 48)) frame = 8;
}

// Without a key the flight ends by itself, and just above the ground in any case.
void OwnChar::slowFlight() {
  vx = towardZero(vx);
  if (vx == 0 && vy == 0) {
    state = CharState::Fall;
    checkGroundBelow();
    reportPlace();
  }
  if (map().tileTypeAtPixelHas(x, y + 20, Standable) || map().tileTypeAtPixelHas(x, y + 40, Standable)) {
    if (vy == 0) hoverTicks = 0;
    flightStartY = vx = vy = stateTick = 0;
    state = CharState::Fall;
    dustBelow();
  }
  reportIfFar();
}

// High above the ground a fall begins with some hovering.
void OwnChar::checkGroundBelow() {
  for (int rows = 0; rows <= 6; ++rows) {
    const int below = y + rows * TILE;
    if (below > map().pixelHeight - TILE || map().tileTypeAtPixelHas(x, below, Standable)) return;
  }
  hoverTicks = 40;
}

void OwnChar::payForFlight() {
  if (canFly && !mount.isAtHand) loseMp(flightPrice(baseMp, transformKind == 1));
}
