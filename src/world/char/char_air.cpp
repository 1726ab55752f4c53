#include <algorithm>

#include "net/anim_id.h"
#include "sound/sound_cues.h"
#include "ui/game_canvas.h"
#include "world/char/char.h"
#include "world/effects/anim_effect.h"
#include "world/map/tile_map.h"

// Jumping, falling, flying, and the hops of NPCs.

namespace {

constexpr int TILE = TileMap::TILE_SIZE;
constexpr int FALL_SPEED = 8;      // at most
constexpr int THROUGH_FLOORS = 3;  // up to this speed a fall finds no ground and leads through them

const TileMap& map() { return TileMap::instance(); }

// How another character flies: within ten steps to where the server has seen it, as then the next report is
// due. Without one it drifts on a little, hovers, and falls.
void followFlight(Char& other) {
  constexpr int stepsPerReport = 10, longestDrift = 8, driftSpeed = 2, longestHover = 33;
  other.frame = other.vy != 0 ? 7 : 8;
  if (!other.moveTarget) other.stateTick = std::max(other.stateTick, stepsPerReport);
  const int left = stepsPerReport - other.stateTick++;
  if (left > 0) {
    other.vx = (other.moveTarget->x - other.x) / left;
    other.vy = (other.moveTarget->y - other.y) / left;
    return;
  }
  const int hovered = other.stateTick - stepsPerReport;
  other.vx = hovered <= longestDrift ? driftSpeed * other.direction : 0;
  other.vy = 0;
  if (hovered < longestHover) return;
  other.state = CharState::Fall;
  other.vx = 0;
}

}  // namespace

bool Char::hitsCeiling() const { return map().tileTypeAtPixelHas(x, y - bodyHeight + TILE, Ceiling); }

// Another character never passes the place that it was sent to.
void Char::clampToTarget() {
  if (isOwn || !moveTarget) return;
  const int left = moveTarget->x - x;
  const bool passes = left > 0 ? vx > left || vx < 0 : vx < left || vx > 0;
  if (passes || left == 0) vx = left;
}

void Char::stopAtWallInAir() {
  const int way = heading(), side = x + halfWidth * way;
  const int tile = TileMap::snapToTile(side);
  if (way == 1 && map().tileTypeAtPixelHas(side, y - 1, BlockRight) && tile + TILE / 2 >= x) {
    x = tile - halfWidth;
    vx = 0;
  } else if (way == -1 && map().tileTypeAtPixelHas(side, y - 1, BlockLeft) && x >= tile + TILE / 2) {
    x = TileMap::snapToTile(side + TILE) + halfWidth;
    vx = 0;
  }
}

void Char::fallAside() {
  moveAside(vx, [this] {
    stopAtWallInAir();
    return vx == 0;
  });
}

void Char::rise() {
  checkCallMount();
  motionTicks = 0;
  endRecharge();
  dustBelow();
  fallAside();
  y += vy;
  if (y < 0) {
    y = vy = 0;
  } else {
    vy = std::min(vy + 1, 0);
  }
  clampToTarget();
  stopAtWallInAir();
}

// Against a ceiling or the sky, and falls from there.
bool Char::bumpHead() {
  if (!hitsCeiling() && y >= 0) return false;
  hoverTicks = stateTick = 0;
  state = CharState::Fall;
  vy = 1;
  y = TileMap::snapToTile(std::max(y, 0) + TILE + 1);
  return true;
}

void Char::updateJump() {
  rise();
  if (vy == 0) stopRemote();
  bumpHead();
  frame = 7;
  if (moveTarget && y < moveTarget->y) stopRemote();
}

// Back on the ground at the height where the feet are now.
void Char::land() {
  vx = vy = stateTick = hoverTicks = frame = 0;
  state = CharState::RemoteStand;
  raiseDust();
}

void Char::updateFall() {
  if (!fall()) return;
  if (map().tileTypeAtPixelHas(x, y + 1, Standable)) frame = 0;
  if (moveTarget && moveTarget->y < y) stopRemote();
}

// False when it hovers or has reached the ground.
bool Char::fall() {
  motionTicks = 0;
  if (y + 4 >= map().pixelHeight) {
    state = CharState::Stand;
    if (isOwn) SoundCues::instance().cueStepQuiet();
    vx = vy = 0;
    return false;
  }
  if (y % TILE == 0 && standsOnGround()) {
    land();
    return false;
  }
  if (hoverTicks > 0) {
    --hoverTicks;
    y += hoverTicks % 10 > 5 ? 1 : -1;
    return false;
  }
  fallAside();
  clampToTarget();
  vy = std::min(vy + 1, FALL_SPEED);
  if (!skillPlay.anim) y += vy;
  // A step may end a little below the surface, where the ground itself is no wall beside the feet.
  const bool isInGround = map().tileTypeAtPixelHas(x, y, heading() == 1 ? BlockRight : BlockLeft);
  if (!isInGround) stopAtWallInAir();

  // After a flight the character falls through everything above the row where it took off.
  const int ground = TileMap::snapToTile(y + 3);
  const bool lowEnough = flightStartY == 0 || ground >= flightStartY;
  if (vy > THROUGH_FLOORS && lowEnough && map().tileTypeAtPixelHas(x, y + 3, Standable)) {
    y = ground;
    land();
    return false;
  }
  frame = 12;
  return true;
}

bool Char::endFlightUnderCeiling() {
  checkCallMount();
  if (!hitsCeiling() && y >= 0) return false;
  y = std::max(y, bodyHeight);
  vx = 0;
  frame = 7;
  state = CharState::Fall;
  moveTarget.reset();
  return true;
}

// Others fly through walls, too: they follow where the server has seen them.
void Char::updateFly() {
  if (endFlightUnderCeiling()) return;
  followFlight(*this);
  x += vx;
  flyOn();
}

void Char::flyOn() {
  y += vy;
  if (vy == 0 && !mount.isRidden()) flyLevel();
}

void Char::flyLevel() {
  ++motionTicks;
  swing();
  if (motionTicks <= 20) return;
  hoverTicks = 10;
  if (!everyNth(3)) return;
  const bool right = direction == 1;
  AnimEffect::atPointTurned(AnimId::FLIGHT_TRAIL, x + (right ? -17 : 27), y + bobOffset + 13, 1,
                            right ? 0 : 2);
}

void Char::updateGlide() {
  ++stateTick;
  motionTicks = 0;
  const int side = x + halfWidth * direction;
  if (map().tileTypeAtPixelHas(side, y - halfHeight, direction == 1 ? BlockRight : BlockLeft)) vx = 0;
  if (y > bodyHeight && hitsCeiling()) {
    if (standsOnGround()) {
      y = TileMap::snapToTile(y);
    } else {
      state = CharState::Fall;
      stateTick = 0;
      vy = 1;
    }
  }
  x += vx;
  y += vy;
  if (y < 0) y = vy = 0;
  if (vy < 0) {
    vy = vy == -1 ? 1 : vy + 1;
  } else if (vy > 0) {
    if (vy > 19)
      vy = 3;
    else if (stateTick % 5 == 0)
      vy = std::min(vy + 1, 3);
    const int ground = TileMap::snapToTile(y + 3);
    if (map().tileTypeAtPixelHas(x, y + 3, Standable) && ground >= y) {
      vx = vy = 0;
      y = ground;
    }
  }
  if (vy == 0 && !standsOnGround()) {
    stateTick = 0;
    state = CharState::Fall;
    vx = direction * (speed / 2);
  }
  vx -= vx > 0 ? 1 : vx < 0 ? -1 : 0;
}

void Char::startLeap() {
  state = CharState::Leap;
  leapCounter = -10;
  stateTick = 0;
  vx = 0;
  if (moveQueue.empty()) return;
  const int distance = moveQueue.front().x - x;
  direction = distance > 0 ? 1 : -1;
  vx = distance <= 6 ? 0 : distance <= 20 ? 3 : 5;
}

void Char::updateLeap() {
  endRecharge();
  x += vx * direction;
  y += leapCounter;
  frame = leapCounter >= -4 ? 12 + leapCounter : stateTick == 0 ? 7 : 23;
  if (leapCounter++ != -1) return;
  stateTick = 0;
  state = CharState::RemoteStand;
  vy = 1;
  if (!moveQueue.empty()) moveQueue.front().kind = MoveStep::FallThere;
}
