/*
 * Runs a boss as a state machine: the base update comes first, then the state picks resting, a
 * strike step or the recovery from a blow. A strike steps through a frame table and lands its hits
 * or launches its shots at one fixed step of it.
 */
#include "world/mob/projectile_boss.h"

#include "net/anim_id.h"

namespace {

// Each entry is the picture for one update, so a repeated number holds that picture longer.
const Mob::Frames STANDING{0, 0, 0, 0, 0, 0, 1, 1, 1, 1, 1, 1};
const Mob::Frames DASHING{0, 0, 0, 7, 7, 7, 8, 8, 8, 9, 9, 9};
const Mob::Frames THROWING{0, 0, 0, 10, 10, 10, 11, 11, 11, 12, 12, 12};
const Mob::Frames ROLLING{4, 4, 4, 5, 5, 5, 6, 6, 6, 6, 6, 6, 3, 3, 3, 2, 2, 2, 1, 1, 1};

}  // namespace

ProjectileBoss::ProjectileBoss(const Record& record) : ServerMob(record) { loadBody(109); }

void ProjectileBoss::update() {
  ServerMob::update();
  shadowY_ = spawnY;
  switch (state) {
    case MobState::Dying:
      smoke(25, -30, -10);
      return rest(STANDING);
    case MobState::Stand:
      return rest(STANDING);
    case MobState::Attack:
      return strikeStep();
    case MobState::Hurt:
      return recover();
  }
}

void ProjectileBoss::strikeStep() {
  // stepStrike() advances before these tests, so a strike that starts at step 0 reaches step 8 on
  // its eighth update. Each step comes up once per strike, so the hits are dealt once.
  constexpr int hitStep = 8, rollHitStep = 12;
  switch (strikeKind_) {
    case Dash:
      stepStrike(DASHING);
      dashAtTarget(true);
      if (animStep_ == hitStep) hitTargets(AnimId::BOSS_HIT);
      return;
    case Volley:
      stepStrike(THROWING);
      if (animStep_ == hitStep) shootAtTargets(25);
      return;
    case GroundDash:
      stepStrike(ROLLING);
      // Taking the present height as home keeps glideHome() from lifting or lowering the boss
      // after the roll.
      homeY = y;
      dashAtTarget(false);
      if (animStep_ == rollHitStep) hitTargets(AnimId::BOSS_HIT);
      return;
  }
}
