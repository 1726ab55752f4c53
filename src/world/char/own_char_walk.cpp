/*
 * Turns a move target into velocity and state, step by step, and asks the server for the next map
 * at an exit. findWay drives it: it corrects x, tries the exit, reports the place after enough
 * movement, and then lets walkToTarget choose between ground and air. moveTo sets the target, and
 * endWalk clears it and runs pendingCommand, the action waiting for the arrival. Positive y points
 * down, so a negative vy rises.
 */
#include <algorithm>
#include <cstdlib>
#include <utility>

#include "net/map_id.h"
#include "net/requests/request_service.h"
#include "net/task_id.h"
#include "sound/sound_cues.h"
#include "ui/game_canvas.h"
#include "world/char/own_char.h"
#include "world/map/hint_popup.h"
#include "world/map/tile_map.h"
#include "world/map/waypoint.h"
#include "world/map_things.h"
#include "world/tasks/task.h"

// Where the player sends the own character, and how it leaves the map.

// None in the first steps of the first task. A gate whose label isn't shown yet ends the search.
static Waypoint* gateAt(const OwnChar& own, bool isRaceGate) {
  const Task* task = own.task.get();
  if (task && task->taskId == TaskId::FIRST_LESSON && task->step <= 5) return nullptr;
  for (const std::shared_ptr<Waypoint>& gate : TileMap::instance().gates) {
    if (gate->label && !gate->label->visible) return nullptr;
    const bool inside =
        own.x >= gate->minX && own.x <= gate->maxX && own.y >= gate->minY && own.y <= gate->maxY;
    if (inside && gate->isEntry && gate->isRaceGate == isRaceGate) return gate.get();
  }
  return nullptr;
}

Waypoint* OwnChar::gateAtFeet() const {
  // Where a race gate and another gate overlap, the race gate wins. The pointer is borrowed from
  // the gates of the TileMap and must not outlive them.
  Waypoint* const home = gateAt(*this, true);
  return home ? home : gateAt(*this, false);
}

bool OwnChar::isAtTouchExit() const {
  const TileMap& map = TileMap::instance();
  const bool bottomExit = map.isBottomExitMap();
  // This strip of 48 pixels counts even when aboard, as it is tested before isAboard().
  if (bottomExit && y >= map.pixelHeight - 48) return true;
  if (isAboard()) return false;
  for (const std::shared_ptr<Waypoint>& gate : map.gates) {
    if ((bottomExit || map.mapId == MapId::TOWER_FOOT) && gate->minY + gate->maxY >= y && gate->minX < x &&
        x < gate->maxX)
      return !bottomExit || fightMode == FightMode::PEACE;
    if (x >= gate->minX && x <= gate->maxX && y >= gate->minY && y <= gate->maxY && !gate->isEntry)
      return true;
  }
  return false;
}

void OwnChar::moveTo(int toX, int toY) {
  const TileMap& map = TileMap::instance();
  const int reachedX = map.hasGateAt(toX, toY) ? toX : map.clampToReach(toX, toY);
  moveTarget = std::make_unique<MoveStep>(MoveStep{reachedX, toY});
  // A caller that wants something done on arrival must therefore set pendingCommand after moveTo,
  // not before.
  pendingCommand = nullptr;  // it belonged to the old way
}

void OwnChar::runPendingCommand() {
  // The command is taken out before it runs, so it runs once, and a new one that it sets itself
  // isn't wiped afterwards.
  if (const auto command = std::exchange(pendingCommand, nullptr)) command();
}

bool OwnChar::findWay() {
  const std::vector<CharPtr>& others = MapThings::instance().chars;
  if (std::find(others.begin(), others.end(), focus.character.lock()) == others.end())
    focus.character.reset();
  const bool isFlung = state == CharState::Dying || state == CharState::Return;  // to where the server says
  if (const int reach = TileMap::instance().clampToReach(x, y); reach != x && !isFlung) {
    x = reach;
    vx = 0;
    if (state == CharState::Stand) reportPlace();
  }
  if (leaveThroughExit()) return false;
  // Sideways and vertical distance are added: from a sent place of (200, 300) to (250, 280) makes
  // 70, which is reported. A place lower than the sent one isn't reported here.
  if (state != CharState::Fall && std::abs(x - sentX) + std::abs(y - sentY) > 69 && y <= sentY) reportPlace();
  if (!takesMoves()) moveTarget.reset();
  if (moveTarget) walkToTarget();
  chooseFocus();
  return true;
}

// Asks for the next map when the feet are in an exit that is entered by touch.
bool OwnChar::leaveThroughExit() {
  const bool isAtExit = isAtTouchExit();
  // A refusal lasts as long as the feet stay in the exit; one step outside clears it, and the next
  // touch may ask again.
  exitRefused &= isAtExit;
  if (exitRequested || exitRefused || !isAtExit) return false;
  reportPlace();
  RequestService& server = RequestService::instance();
  if (TileMap::instance().isRaceStartMap())
    server.requestGateChangeSpecial();
  else
    server.requestGateChange();
  exitRequested = true;
  GameCanvas::instance().clearKeyHold();
  GameCanvas::instance().clearKeyPressed();
  return true;
}

void OwnChar::walkToTarget() {
  // Copied because endWalk destroys moveTarget before the last use.
  const int targetX = moveTarget->x, targetY = moveTarget->y;
  if (std::abs(x - targetX) < 17 && std::abs(y - targetY) < 17) {
    x = (targetX + x) / 2;
    y = targetY;
    // The pending command runs in here, so the velocity and state that it sets are overwritten by
    // the lines below.
    endWalk();
    vx = vy = 0;
    if (standsOnGround())
      state = CharState::Stand;
    else
      startFlying();
    reportPlace();
    return;
  }
  turnTo(targetX);
  if (heading() != direction) vx = 0;  // a wall behind ends no way
  if (standsOnGround())
    walkOnGround(targetX, targetY);
  else
    walkInAir(targetX, targetY);
}

void OwnChar::endWalk() {
  moveTarget.reset();
  showMoveMarker = false;
  runPendingCommand();
}

void OwnChar::walkOnGround(int targetX, int targetY) {
  const TileMap& map = TileMap::instance();
  state = CharState::Run;
  vx = speed * direction;
  vy = 0;
  // The target is beside the figure but at least 17 pixels higher or lower, or walkToTarget would
  // have ended the walk. Ground in the way of a lower target ends it here; otherwise the figure
  // lines up with the target and takes off, and walkInAir does the rest, up or down.
  if (std::abs(x - targetX) <= 10) {
    const int ahead = targetX + halfWidth * direction;
    const auto carries = [&map](int atX, int atY) { return map.tileTypeAtPixelHas(atX, atY, Standable); };
    // The target lies in the earth below.
    if (y < targetY && (carries(targetX, y) || carries(ahead, y) || carries(ahead, y + halfHeight))) {
      state = CharState::Stand;
      vx = 0;
      endWalk();
      reportPlace();
      return;
    }
    SoundCues::instance().cueStep();
    state = CharState::Fly;
    x = targetX;
    vx = 0;
    vy = -5;
  }
  if (wallAhead(halfHeight)) {
    state = CharState::Fly;
    vx = speed * direction;
    vy = -5;
  }
}

// Up along a wall, and then over its edge; true while it does.
bool OwnChar::climbHill() {
  const TileMap& map = TileMap::instance();
  const int below = y + halfHeight, nextStep = x + (halfWidth + 1) * direction;
  const bool isAtEdge =
      !map.tileTypeAtPixelHas(x, below, Standable) && map.tileTypeAtPixelHas(nextStep, below, Standable);
  const bool isAtWall = wallAhead(0);
  if (!isAtWall && !isAtEdge) return false;
  state = CharState::Fly;
  vx = speed * direction;
  // Against a wall it rises while still pressing forward. At the edge, with ground only one step
  // ahead, it stops rising and slides across.
  vy = isAtWall ? -5 : 0;
  return true;
}

void OwnChar::walkInAir(int targetX, int targetY) {
  if (std::abs(x - targetX) > halfWidth && climbHill()) return;
  // Covers targets above and up to 9 pixels below. With y at 300 and a target at 309, y snaps to
  // 309 and only the sideways way is left.
  if (targetY < y + 10) {
    state = CharState::Fly;
    vy = -5;
    if (std::abs(y - targetY) <= 10) {
      y = targetY;
      vy = 0;
    }
    vx = std::abs(x - targetX) < 11 ? 0 : speed * direction;
    return;
  }
  // A fall out of running or flying starts without vertical speed; one already under way keeps its
  // vy.
  if (state == CharState::Run || state == CharState::Fly) vy = 0;
  state = CharState::Fall;
  if (!wallAhead(halfHeight)) return;
  vx = vy = 0;
  endWalk();
}
