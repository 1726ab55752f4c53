#include "base/clock.h"
#include "base/game_util.h"
#include "engine/platform.h"
#include "graphics/canvas.h"
#include "net/anim_id.h"
#include "ui/game_canvas.h"
#include "world/char/char.h"
#include "world/effects/anim_effect.h"
#include "world/effects/screen_effects.h"
#include "world/game_tables.h"
#include "world/map/tile_map.h"

// Poses and skills that are held: what shows while they last, and how they end.

namespace {

constexpr int64_t LONGEST_CHARGE = 10000;  // ms

// Poses and charges that nothing else ends take ten seconds at any game speed.
int longestPose() { return 500 * engine::gameSpeed(); }

}  // namespace

void Char::updateTransformPose() {
  inputLocked = true;
  frame = 17;
  if (everyNth(5)) {
    AnimEffect::atPoint(AnimId::CHARGE, x, y - 10, 2);
    AnimEffect::atPoint(AnimId::SPARKS, x, y + 10, 1);
  }
  if (++poseTicks >= longestPose()) transformPose = inputLocked = false;
}

void Char::stepCharge() {
  advanceHitMarks();
  stepSkillAnimation();
  moveTarget.reset();
}

bool Char::isChargeOver() const {
  const int64_t charged = Clock::currentTimeMillis() - charge.startedAt;
  return charged > LONGEST_CHARGE || charged > charge.limitMs;
}

// The beam and the explosion, which leave the figure where it stands.
void Char::updateStandingCharge() {
  stepCharge();
  frame = standsOnGround() || charge.kind == Charge::EXPLOSION ? 17 : 12;
  showStandingCharge();
  if (isChargeOver()) return releaseCharge();
  if (++poseTicks >= longestPose()) resetCharge();
}

void Char::showStandingCharge() const {
  const int middle = y - bodyHeight / 2;
  if (charge.kind == Charge::EXPLOSION) {
    if (everyNth(3)) AnimEffect::atPoint(AnimId::CHARGE, x, middle + 10, 1);
    if (everyNth(5))
      AnimEffect::atPoint(AnimId::SPARKLE, x + GameUtil::randomRange(-20, 20),
                          y + GameUtil::randomRange(-20, 20), 1);
  } else if (charge.kind == Charge::BEAM && everyNth(2)) {
    AnimEffect::atPoint(AnimId::GLOW, x - 18 * direction, middle + 8, 1);
    AnimEffect::atPoint(AnimId::GLOW, x + 23 * direction, middle + 15, 1);
  }
}

// Another character explodes by itself. What it throws, the server tells in a message of its own.
void Char::releaseCharge() {
  const Charge::Kind kind = charge.kind;
  if (kind == Charge::SPHERE)
    charge.kind = Charge::NONE;
  else
    resetCharge();
  if (kind == Charge::EXPLOSION) explode(charge.animIndex);
}

void Char::explode(int skillAnimation) {
  startSkillAnimation(GameTables::instance().skillAnimation(skillAnimation), !standsOnGround());
  if (!isDown()) ScreenEffects::instance().wave.start();
}

void Char::updateSphereCharge() {
  stepCharge();
  ++charge.ticks;
  if (TileMap::instance().tileTypeAtPixelHas(x, y - bodyHeight, Ceiling)) {
    resetCharge();
    return;
  }
  if (charge.ticks == 20) charge.startedAt = Clock::currentTimeMillis();
  if (charge.ticks <= 20) {
    if (state != CharState::Dead) state = CharState::Jump;
    vy = -3;
    frame = 7;
    y -= 3;
    return;
  }
  if (isChargeOver()) return releaseCharge();
  frame = 32;
  if (everyNth(3)) AnimEffect::atPoint(AnimId::SPHERE, x, y - bodyHeight, 2);
  if (++poseTicks >= longestPose()) resetCharge();
}

// The skill that restores HP and KI.
void Char::updateRecharge() {
  frame = 17;
  if (everyNth(4)) AnimEffect::atPoint(AnimId::SPARKS, x, y + Canvas::shared().spriteOffsetY, 1);
}

void Char::endRecharge() { recharging = false; }
