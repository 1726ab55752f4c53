/*
 * Moves characters along the positions that the server sends. queueServerMove turns a position
 * into a MoveStep and sets RemoteStand, which interrupts the movement under way. In that state or
 * in Stand, findWay lets followServer finish the current moveTarget and take the next step from
 * the queue. takeNextMove then picks a state and speed, and updateState carries them out.
 */
#include <algorithm>
#include <cstdlib>

#include "ui/game_canvas.h"
#include "world/char/char.h"
#include "world/map/tile_map.h"

// Others go to where the server sees them.

void Char::placeAt(int toX, int toY) {
  x = toX;
  y = toY;
  vx = vy = stateTick = 0;
  // Moves still waiting lead from the old place, so they are dropped with the current one.
  moveTarget.reset();
  moveQueue.clear();
}

bool Char::findWay() {
  checkAlone();
  if (state == CharState::RemoteStand || state == CharState::Stand) followServer();
  return true;
}

void Char::followServer() {
  if (!moveTarget) return takeNextMove();
  const bool inAir = prevState == CharState::Fly || prevState == CharState::Jump;
  // Interrupted in the air with newer moves waiting, it skips the current target instead of
  // finishing it.
  if (inAir && !standsOnGround() && !moveQueue.empty()) return takeNextMove();
  const int targetX = moveTarget->x, targetY = moveTarget->y;
  // Close enough to snap: from (110, 220) to (100, 200) the gaps are 10 and 20, so it lands there
  // at once.
  if (std::abs(targetX - x) <= 16 && std::abs(targetY - y) <= 24) {
    x = targetX;
    y = targetY;
    moveTarget.reset();
    if (standsOnGround()) {
      state = CharState::Stand;
      puffAtFeet();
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

// Hurries to the place of a move that a newer one has interrupted.
void Char::approach(int targetX, int targetY) {
  static constexpr int fastest = 12;
  // Covers half the gap, at most 12 pixels: from 100 it goes to 112 for a target of 200, and to
  // 105 for 110. A gap of 1 gives 0, and the snap in followServer closes it.
  const auto hurry = [](int from, int to) { return from + std::clamp((to - from) / 2, -fastest, fastest); };
  x = hurry(x, targetX);
  if (y == targetY) {
    // Cycles through frames 2 to 6, two ticks each.
    frame = GameCanvas::instance().gameTick / 2 % 5 + 2;
  } else if (y < targetY) {
    frame = 12;
    vy = std::max(vy, 0);
    y += vy;
    if (standsOnGround()) puffAtFeet();
    if (++vy >= 17) y = (y + targetY) / 2;
  } else {
    frame = 7;
    y = hurry(y, targetY);
  }
}

void Char::takeNextMove() {
  if (moveQueue.empty()) return;
  // Copied, because the erase below would leave a reference dangling.
  const MoveStep move = moveQueue.front();
  moveQueue.erase(moveQueue.begin());
  moveTarget = std::make_unique<MoveStep>(move);
  // Has to come before the speeds, which take their sign from direction.
  if (move.x != x) turnTo(move.x);
  const TileMap& map = TileMap::instance();
  const int distance = std::abs(x - move.x);
  if (move.kind == MoveStep::FallThere) {
    state = CharState::Fall;
    // A fall of 45 pixels to the left gives a speed of -5.
    vx = direction * distance / 9;
    vy = 0;
  } else if (move.kind == MoveStep::JumpThere && map.tileTypeAtPixelHas(x, y + 23, Standable)) {
    state = CharState::Jump;
    puffAtFeet();
    vx = direction * distance / 10;
    vy = JUMP_SPEED;
  } else if (move.kind == MoveStep::RunThere && map.tileTypeAtPixelHas(x, y + 12, Standable)) {
    state = CharState::Run;
    vx = direction * speed;
    vy = 0;
  } else if (move.kind == MoveStep::RunThere || move.kind == MoveStep::JumpThere) {
    // Without ground to run on or jump from, it flies a straight line at a tenth of each distance
    // per step.
    stateTick = 0;
    state = CharState::Fly;
    vx = (move.x - x) / 10;
    vy = (move.y - y) / 10;
  } else {
    x = move.x;
    y = move.y;
    moveTarget.reset();
  }
}

void Char::queueServerMove(int toX, int toY, bool jump) {
  idleSteps = 0;
  // A jump or a gap too wide to walk puts the character there at once, and placeAt discards the
  // queued moves.
  if (jump || std::abs(toX - x) > 100 || std::abs(toY - y) > 300) {
    leaveAfterimage(10);
    placeAt(toX, toY);
    state = CharState::RemoteStand;
    frame = 25;
    return;
  }
  MoveStep move{toX, toY, MoveStep::Stay, toX > x ? 1 : toX < x ? -1 : 0};
  // Height decides before width: 50 to the side and 10 up is a jump, not a run.
  if (toY < y)
    move.kind = MoveStep::JumpThere;
  else if (toY > y)
    move.kind = MoveStep::FallThere;
  else if (toX != x)
    move.kind = MoveStep::RunThere;
  moveQueue.push_back(move);
  // A second move that arrives in RemoteStand must not overwrite the movement that was interrupted
  // first.
  if (state != CharState::RemoteStand) prevState = state;
  state = CharState::RemoteStand;
}
