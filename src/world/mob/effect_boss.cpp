/*
 * Plays a boss with two bodies from frame sequences fixed in the code. Orders set the home, the
 * state and the strike kind; each update then rests, strikes, falls or goes through the sky drop
 * according to the state. Hits and shots are tied to step numbers within the sequences. A slam or
 * a landing also starts a wave of puffs, which runs on over later updates beside whatever state
 * follows, until it ends or the boss is gone.
 */
#include "world/mob/effect_boss.h"

#include <algorithm>

#include "net/anim_id.h"
#include "ui/game_canvas.h"
#include "world/camera.h"
#include "world/char/char.h"
#include "world/effects/anim_effect.h"
#include "world/effects/effect_id.h"
#include "world/effects/play_effect.h"

namespace {

constexpr int FIRST_BODY = 101, SECOND_BODY = 100;

const Mob::Frames STANDING{0, 0, 0, 0, 0, 0, 0, 0, 1, 1, 1, 1};
const Mob::Frames STANDING_ALT{37, 37, 37, 38, 38, 38, 39, 39, 40, 40, 40, 39, 39, 39, 38, 38, 38};
// strikeStep shoots at step 8 of this row and hits at step 18 of the dashing rows and step 13 of
// the slamming rows. Adding or removing entries before those places shifts the moment of the hit.
const Mob::Frames THROWING{0, 0, 34, 34, 35, 35, 36, 36, 2, 2, 1, 1};
const Mob::Frames DASHING{0, 0, 0, 4, 4, 6, 6, 9, 9, 10, 10, 13, 13, 15, 15, 17, 17, 19, 19, 21, 21, 23, 23};
const Mob::Frames DASHING_ALT{37, 37, 5, 5, 7, 7, 11, 11, 14, 14, 16, 16, 18, 18, 20, 20, 22, 22, 24, 24};
const Mob::Frames SLAMMING{0, 0, 1, 1, 4, 4, 6, 6, 8, 8, 25, 25, 26, 26, 28, 28, 30, 30, 32, 32, 2, 2, 1, 1};
const Mob::Frames SLAMMING_ALT{37, 37, 37, 38, 38, 5,  5,  7,  7,  11, 11,
                               27, 27, 29, 29, 31, 31, 33, 33, 38, 38};
const Mob::Frames RISING_UP{8, 8, 9, 9, 10, 10, 12, 12};

}  // namespace

EffectBoss::EffectBoss(const Record& record) : ServerMob(record) {
  // Forms 1 and 2 share the second body and differ only in their sequences. Another value loads no
  // body here.
  const int form = record.infoByte;
  if (form == 0) loadBody(FIRST_BODY);
  if (form == 1 || form == 2) loadBody(SECOND_BODY);
  altSequences = form == 2;
}

void EffectBoss::startStrike(std::vector<PendingHitPtr> hits, int kind) {
  if (kind != AtOnce)
    ServerMob::startStrike(std::move(hits), kind);  // else nobody holds them back: they land
}

void EffectBoss::moveTo(int toX, int toY) {
  homeX = spawnX = toX;
  homeY = spawnY = toY;
  state = MobState::Stand;
}

void EffectBoss::dropFromSky(int toX, int toY) {
  moveTo(toX, toY);
  // Has to follow moveTo, which sets the state to Stand.
  rising_ = true;
  dropSpeed_ = 0;
  state = MobState::Settle;
}

void EffectBoss::loadSecondBody() {
  loadBody(SECOND_BODY);
  state = MobState::Stand;
}

void EffectBoss::update() {
  ServerMob::update();
  if (state == MobState::Gone) return;
  // The shadow stays at the height of the home while the boss itself is in the air.
  shadowY_ = homeY;
  if (waveOn_) updateWave();
  const Frames& resting = altSequences ? STANDING_ALT : STANDING;
  switch (state) {
    case MobState::Dying:
      smoke(30, altSequences ? 0 : -40, altSequences ? 20 : -20);
      return rest(resting);
    case MobState::Stand:
      return rest(resting);
    case MobState::Attack:
      return strikeStep();
    case MobState::Settle:
      return skyDropStep();
    case MobState::Drop:
      return fallStep();
    case MobState::Hurt:
      return recover();
  }
}

void EffectBoss::strikeStep() {
  const int tick = GameCanvas::instance().gameTick;
  switch (strikeKind_) {
    case HoldPose:
      // Capping the step before it advances keeps the pose from running through the row. Nothing
      // here ends it; that takes another order.
      animStep_ = std::min(animStep_, 8);
      stepAnim(THROWING);
      if (tick % 4 == 0) AnimEffect::atPoint(AnimId::GLOW, x + 15 * direction, y - 40, 1);
      return;
    case Ranged:
      stepStrike(THROWING);
      if (animStep_ == 8) shootAtTargets(30);
      return;
    case Dash:
      stepStrike(altSequences ? DASHING_ALT : DASHING);
      if (const CharPtr target = firstTarget()) {
        // Covers a quarter of the remaining way per step: from 100 away it moves 25, then 18. The
        // division drops fractions, so it stops once less than 4 is left.
        x += (target->x - x) / 4;
        y += (target->y - y) / 4;
      }
      if (animStep_ == 18) hitTargets(AnimId::BOSS_HIT);
      return;
    case Slam:
      stepStrike(altSequences ? SLAMMING_ALT : SLAMMING);
      if (animStep_ != 13) return;
      shakeGround();
      hitTargets(0);
      return;
  }
}

// Up out of the map, then down onto its new home.
void EffectBoss::skyDropStep() {
  hurtTicks = 0;
  if (rising_) {
    // The climb gets faster by 1 per step. From y = 300 it takes 40 steps, ending at -520.
    y -= ++dropSpeed_;
    stepAnim(RISING_UP);
    if (y >= -499) return;
    dropSpeed_ = 0;
    rising_ = false;
    return;
  }
  // The sideways jump happens up here, between climb and fall. The fall then speeds up by 2 per
  // step, and y is set to the home in case the last step went past it.
  x = homeX;
  dropSpeed_ += 2;
  y += dropSpeed_;
  stepAnim(SLAMMING);
  if (y < homeY) return;
  y = homeY;
  dropSpeed_ = 0;
  state = MobState::Stand;
  shakeGround();
}

void EffectBoss::fallStep() {
  hurtTicks = 0;
  y += ++fallSpeed;
  if (y < homeY) return;
  y = homeY;
  state = MobState::Move;
  fallSpeed = 0;
}

void EffectBoss::shakeGround() {
  Camera::instance().shake(10);
  // A wave already running is not started over, since its step count stays as it is.
  waveOn_ = true;
}

// Puffs run along the ground to both sides.
void EffectBoss::updateWave() {
  const int effectId = strikeKind_ == Slam ? EffectId::DUST : EffectId::DARK_SMOKE;
  ++waveStep_;
  // Step n puts puffs 50 * n to either side, so they reach 2500 after 50 updates. They are placed
  // from the current x and move along if the boss does.
  playEffect(effectId, x + 50 * waveStep_, y + 25, 2);
  playEffect(effectId, x - 50 * waveStep_, y + 25, 2);
  if (waveStep_ < 50) return;
  waveStep_ = 0;
  waveOn_ = false;
}
