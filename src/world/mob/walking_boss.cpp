/*
 * Adds walking to the common boss behaviour. walkToX() stores a new home and switches to the move
 * state, walkStep() covers the distance, and arrival returns the boss to standing. Strikes go
 * through the stepping and hit helpers of the base class, whose update() has to run first to clear
 * old hits.
 */
#include "world/mob/walking_boss.h"

#include <cstdlib>

#include "net/anim_id.h"

namespace {

const Mob::Frames STANDING{0, 0, 0, 0, 0, 0, 1, 1, 1, 1, 1, 1};
const Mob::Frames WALKING{0, 0, 0, 2, 2, 2, 3, 3, 3, 4, 4, 4};
const Mob::Frames DASHING{0, 0, 0, 4, 4, 4, 5, 5, 5, 6, 6, 6};
const Mob::Frames STRIKING{0, 0, 0, 7, 7, 7, 8, 8, 8, 9, 9, 9, 10, 10, 10, 11, 11};

}  // namespace

WalkingBoss::WalkingBoss(const Record& record) : ServerMob(record) { loadBody(108); }

void WalkingBoss::walkToX(int toX) {
  state = MobState::Move;
  homeX = toX;
}

void WalkingBoss::update() {
  ServerMob::update();
  // The shadow keeps to the spawn height while a dash takes the body up or down.
  shadowY_ = spawnY;
  switch (state) {
    case MobState::Dying:
      smoke(20, -20, 0);
      return rest(STANDING);
    case MobState::Stand:
      return rest(STANDING);
    case MobState::Attack:
      return strikeStep();
    case MobState::Move:
      return walkStep();
    case MobState::Hurt:
      return recover();
  }
}

void WalkingBoss::walkStep() {
  hurtTicks = 0;
  stepAnim(WALKING);
  direction = x < homeX ? 1 : -1;
  x += 2 * direction;
  // Walking happens at home height, so any height left over from a dash is dropped at once.
  y = homeY;
  // Steps are 2 pixels, so an odd distance cannot end at exactly 0: from 5 it goes to 3, then 1,
  // and the last pixel is snapped.
  if (std::abs(x - homeX) > 1) return;
  x = homeX;
  state = MobState::Stand;
}

void WalkingBoss::strikeStep() {
  constexpr int hitStep = 8;
  if (strikeKind_ != Dash && strikeKind_ != InPlace) return;
  // Both tables are longer than hitStep, so either strike reaches its hit before the state returns
  // to standing.
  stepStrike(strikeKind_ == Dash ? DASHING : STRIKING);
  if (strikeKind_ == Dash) dashAtTarget(true);
  if (animStep_ == hitStep) hitTargets(AnimId::BOSS_HIT);
}
