#include <algorithm>
#include <utility>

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

constexpr int LONGEST_CHARGE = 10000;  // ms

}  // namespace

void Char::updateTransformPose() {
  frame = 17;
  if (everyNth(5)) {
    AnimEffect::atPoint(AnimId::CHARGE, x, y - 10, 2);
    AnimEffect::atPoint(AnimId::SPARKS, x, y + 10, 1);
  }
  if (++poseTicks >= 500 * engine::gameSpeed()) transformPose = false;  // ten seconds at any game speed
}

void Char::updateCharge() {
  constexpr int lift = 20;  // steps
  moveTarget.reset();
  if (charge.kind == Charge::SPHERE && charge.ticks < lift) return liftSphere();
  showCharge();
  const int64_t charged = Clock::currentTimeMillis() - charge.startedAt;
  if (charged > std::min(charge.limitMs, LONGEST_CHARGE)) releaseCharge();
}

// A sphere grows high above the ground, where there is room.
void Char::liftSphere() {
  if (TileMap::instance().tileTypeAtPixelHas(x, y - bodyHeight, Ceiling)) return charge.end();
  ++charge.ticks;
  charge.startedAt = Clock::currentTimeMillis();
  state = CharState::Jump;
  vy = -3;
  frame = 7;
  y -= 3;
}

void Char::showCharge() {
  const int middle = y - bodyHeight / 2;
  frame = charge.kind == Charge::SPHERE ? 32 : standsOnGround() || charge.kind == Charge::EXPLOSION ? 17 : 12;
  if (charge.kind == Charge::SPHERE) {
    if (everyNth(3)) AnimEffect::atPoint(AnimId::SPHERE, x, y - bodyHeight, 2);
  } else if (charge.kind == Charge::EXPLOSION) {
    if (everyNth(3)) AnimEffect::atPoint(AnimId::CHARGE, x, middle + 10, 1);
    if (everyNth(5))
      AnimEffect::atPoint(AnimId::SPARKLE, x + GameUtil::randomRange(-20, 20),
                          y + GameUtil::randomRange(-20, 20), 1);
  } else if (everyNth(2)) {
    AnimEffect::atPoint(AnimId::GLOW, x - 18 * direction, middle + 8, 1);
    AnimEffect::atPoint(AnimId::GLOW, x + 23 * direction, middle + 15, 1);
  }
}

// Another character explodes by itself. What it throws, the server tells in a message of its own.
void Char::releaseCharge() {
  const Charge released = std::exchange(charge, {});
  if (released.kind != Charge::EXPLOSION) return;
  startSkillAnimation(GameTables::instance().skillAnimation(released.animIndex), !standsOnGround());
  if (!isDown()) ScreenEffects::instance().wave.start();
}

// The skill that restores HP and KI.
void Char::updateRecharge() {
  frame = 17;
  if (everyNth(4)) AnimEffect::atPoint(AnimId::SPARKS, x, y + Canvas::shared().spriteOffsetY, 1);
}

void Char::endRecharge() { recharging = false; }
