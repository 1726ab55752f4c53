/*
 * Takes a mob from its death to its return. die() sets up the throw, dyingStep() moves the body
 * step by step until deathPending sends it to leaveMap(), and respawn() puts it back at its spawn
 * point with full HP.
 */
#include "net/anim_id.h"
#include "ui/game_canvas.h"
#include "world/effects/anim_effect.h"
#include "world/map/tile_map.h"
#include "world/mob/mob.h"

// How a mob falls, leaves the map and comes back.

void Mob::die() {
  hp = 0;
  state = MobState::Dying;
  dieTicks = 0;
  fallSpeed = -3;
  driftX = -direction;
}

// Thrown up and back, it bounces, lies there blinking for a moment and is gone.
void Mob::dyingStep() {
  rooted = frozen = rootedB = false;
  y += fallSpeed;
  // The drift shrinks by one on every second step but stops at 1 or -1, so a drifting body keeps
  // sliding.
  if (everyNth(2)) driftX -= driftX > 1 ? 1 : driftX < -1 ? -1 : 0;
  x += driftX;
  currentFrame_ = hurtFrame(true);
  if (deathPending) return leaveMap();
  // The first contact with the ground sets 15. Fifteen more steps count that down to 0 and set
  // deathPending, and the step after them leaves the map.
  const int countdown = dieTicks;
  if (TileMap::instance().tileTypeAtPixelHas(x, y, Standable)) {
    fallSpeed = fallSpeed < 5 ? -fallSpeed : -4;
    if (countdown == 0) {
      dieTicks = 15;
      return;
    }
  } else {
    ++fallSpeed;
  }
  if (countdown < 1) return;
  dieTicks = countdown - 1;
  if (dieTicks == 0) deathPending = true;
}

void Mob::leaveMap() {
  deathPending = false;
  clearCounts();
  hurtTicks = 0;
  x = y = 0;
  state = MobState::Gone;
  if (isPet) removePetsOf(mobIndex);
}

void Mob::respawn(int elite, int64_t newHp) {
  // A living mob keeps its place, state and HP.
  if (isAlive()) return;
  isTied = isDazed = isAsleep = stun.isOn = false;
  setEliteLevel(elite);
  state = MobState::Move;
  x = spawnX;
  y = groundY_ = spawnY;
  hp = maxHp = newHp;
  updateHpBar();
  AnimEffect::atPoint(AnimId::PUFF, x, y, 1);
}
