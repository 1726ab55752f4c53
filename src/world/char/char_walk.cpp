#include <algorithm>
#include <cstdlib>

#include "app/game_canvas.h"
#include "net/requests/request_service.h"
#include "sound/sound_cues.h"
#include "ui/widgets/notice_box.h"
#include "world/char/char.h"
#include "world/map/tile_map.h"
#include "world/world_screen.h"

// Where characters go: the own one to what the player chose, others to where the server sees them.

static void leaveAutoWalk() { WorldScreen::getInstance().showMoveMarker = false; }

void Char::moveTo(int toX, int toY) {
  const TileMap& map = TileMap::getInstance();
  const int reachedX = map.hasGateAt(toX, toY) ? toX : map.clampToReach(toX, toY);
  moveTarget = std::make_unique<MoveStep>(MoveStep{reachedX, toY});
  pendingCommand = nullptr;  // it belonged to the old way
}

// True when the server has been asked for another map.
bool Char::updateOwn() {
  const std::vector<CharPtr>& others = WorldScreen::shared().mapChars;
  if (std::find(others.begin(), others.end(), focus.character.lock()) == others.end())
    focus.character.reset();
  const bool isFlung = state == CharState::Dying || state == CharState::Return;  // to where the server says
  if (const int reach = TileMap::getInstance().clampToReach(x, y); reach != x && !isFlung) {
    x = reach;
    vx = 0;
    if (state == CharState::Stand) report();
  }
  if (leaveThroughExit()) return true;
  if (state != CharState::Fall && std::abs(x - sentX) + std::abs(y - sentY) > 69 && y <= sentY) report();
  if (inputLocked) moveTarget.reset();
  if (moveTarget) walkToTarget();
  chooseFocus();
  return false;
}

// Asks for the next map when the feet are in an exit that is entered by touch.
bool Char::leaveThroughExit() {
  Shared& all = shared();
  if (all.exitRequested || !isAtTouchExit()) return false;
  report();
  RequestService& server = RequestService::instance();
  if (TileMap::getInstance().isRaceStartMap())
    server.requestGateChangeSpecial();
  else
    server.requestGateChange();
  all.autoMoving = all.exitRequested = true;
  GameCanvas::getInstance().clearKeyHold();
  GameCanvas::getInstance().clearKeyPressed();
  NoticeBox::showWait();
  return true;
}

void Char::walkToTarget() {
  const int targetX = moveTarget->x, targetY = moveTarget->y;
  if (std::abs(x - targetX) < 17 && std::abs(y - targetY) < 17) {
    x = (targetX + x) / 2;
    y = targetY;
    endWalk();
    vx = vy = 0;
    if (standsOnGround())
      state = CharState::Stand;
    else
      startFlying();
    report();
    return;
  }
  turnTo(targetX);
  if (standsOnGround())
    walkOnGround(targetX, targetY);
  else
    walkInAir(targetX, targetY);
}

void Char::endWalk() {
  moveTarget.reset();
  leaveAutoWalk();
  runPendingCommand();
}

void Char::walkOnGround(int targetX, int targetY) {
  const TileMap& map = TileMap::getInstance();
  state = CharState::Run;
  vx = speed * direction;
  vy = 0;
  if (std::abs(x - targetX) <= 10) {
    const int ahead = targetX + halfWidth * direction;
    const auto carries = [&map](int atX, int atY) { return map.tileTypeAtPixelHas(atX, atY, Standable); };
    // The target lies in the earth below.
    if (y < targetY && (carries(targetX, y) || carries(ahead, y) || carries(ahead, y + halfHeight))) {
      state = CharState::Stand;
      vx = 0;
      endWalk();
      report();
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
bool Char::climbHill() {
  const TileMap& map = TileMap::getInstance();
  const int below = y + halfHeight, nextStep = x + (halfWidth + 1) * direction;
  const bool isAtEdge =
      !map.tileTypeAtPixelHas(x, below, Standable) && map.tileTypeAtPixelHas(nextStep, below, Standable);
  const bool isAtWall = wallAhead(0);
  if (!isAtWall && !isAtEdge) return false;
  state = CharState::Fly;
  vx = speed * direction;
  vy = isAtWall ? -5 : 0;
  return true;
}

void Char::walkInAir(int targetX, int targetY) {
  if (std::abs(x - targetX) > halfWidth && climbHill()) return;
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
  if (state == CharState::Run || state == CharState::Fly) vy = 0;
  state = CharState::Fall;
  if (!wallAhead(halfHeight)) return;
  vx = vy = 0;
  endWalk();
}

void Char::updateRemote() {
  checkAlone();
  if (state != CharState::RemoteStand && state != CharState::Stand) return;
  if (!moveTarget) {
    takeNextMove();
    return;
  }
  const bool inAir = prevState == CharState::Fly || prevState == CharState::Jump;
  if (inAir && !standsOnGround() && !moveQueue.empty()) return takeNextMove();
  const int targetX = moveTarget->x, targetY = moveTarget->y;
  if (std::abs(targetX - x) <= 16 && std::abs(targetY - y) <= 24) {
    x = targetX;
    y = targetY;
    moveTarget.reset();
    if (standsOnGround()) {
      stateArgY = 0;
      state = CharState::Stand;
      landingDust();
    } else {
      vy = stateTick = 0;
      state = CharState::Fall;
    }
    takeNextMove();
  } else if (frame == 8 && !moveQueue.empty()) {
    takeNextMove();
  } else {
    approach(targetX, targetY);
  }
}

// Hurries to a move that a newer one has interrupted.
void Char::approach(int targetX, int targetY) {
  static constexpr int fastest = 12;
  const auto hurry = [](int from, int to) { return from + std::clamp((to - from) / 2, -fastest, fastest); };
  x = hurry(x, targetX);
  if (y == targetY) {
    frame = GameCanvas::getInstance().gameTick / 2 % 5 + 2;
  } else if (y < targetY) {
    frame = 12;
    vy = std::max(vy, 0);
    y += vy;
    if (standsOnGround()) landingDust();
    if (++vy >= 17) y = (y + targetY) / 2;
  } else {
    frame = 7;
    y = hurry(y, targetY);
  }
}

void Char::takeNextMove() {
  if (moveQueue.empty()) return;
  const MoveStep move = moveQueue.front();
  moveQueue.erase(moveQueue.begin());
  moveTarget = std::make_unique<MoveStep>(move);
  if (move.x != x) turnTo(move.x);
  const TileMap& map = TileMap::getInstance();
  const int distance = std::abs(x - move.x);
  if (move.kind == MoveStep::FallThere) {
    state = CharState::Fall;
    vx = direction * distance / 9;
    vy = 0;
  } else if (move.kind == MoveStep::JumpThere && map.tileTypeAtPixelHas(x, y + 23, Standable)) {
    state = CharState::Jump;
    landingDust();
    vx = direction * distance / 10;
    vy = -10;
  } else if (move.kind == MoveStep::RunThere && map.tileTypeAtPixelHas(x, y + 12, Standable)) {
    state = CharState::Run;
    vx = direction * speed;
    vy = 0;
  } else if (move.kind == MoveStep::RunThere || move.kind == MoveStep::JumpThere) {
    stateTick = stateArgX = 0;
    state = CharState::Fly;
    vx = (move.x - x) / 10;
    vy = (move.y - y) / 10;
  } else {
    x = move.x;
    y = move.y;
    moveTarget.reset();
  }
}
