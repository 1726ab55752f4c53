#include <algorithm>
#include <cstdlib>

#include "base/clock.h"
#include "base/game_util.h"
#include "net/anim_id.h"
#include "sound/sound_cues.h"
#include "world/char/char.h"
#include "world/effects/anim_effect.h"
#include "world/effects/effect_anim.h"
#include "world/effects/effect_id.h"
#include "world/effects/hit_effect.h"
#include "world/effects/play_effect.h"
#include "world/game_tables.h"
#include "world/map/tile_map.h"
#include "world/mob/effect_boss.h"
#include "world/mob/mob.h"
#include "world/shots/arrow.h"
#include "world/shots/dart.h"
#include "world/skill/skill_animation.h"

// How the body plays a skill. What the player's own ones ask and cost is in own_char_skill.cpp.

namespace {

constexpr int NO_LIMIT_YET = 50000;  // ms, more than any charge takes; the server sends the real one

bool isBetween(int value, int first, int last) { return value >= first && value <= last; }

}  // namespace

void Char::useSkill(const SkillAnimation* anim, bool inAir) {
  if (anim && !isBlocked && !TileMap::instance().isNoCombatMap())
    startSkillAnimation(substitute(anim), inAir);
}

// Some animations stand for another one, with something extra at its start.
const SkillAnimation* Char::substitute(const SkillAnimation* anim) {
  const auto entry = [&](int id) {
    const SkillAnimation* other = GameTables::instance().skillAnimation(id);
    return other ? other : anim;
  };
  const int id = anim->id;
  if (id == 165 || (transformKind == 1 && isBetween(id, 35, 41))) return entry(106);
  if (isBetween(id, 128, 134)) {
    jumpOntoTarget();
    return entry(id - 65);
  }
  if (isBetween(id, 107, 113)) {
    playEffect(EffectId::LIGHT_RING, x, y + bodyHeight / 2, 3, 2);
    return entry(id - 44);
  }
  return anim;
}

void Char::jumpOntoTarget() {
  if (const MapTargetPtr target = focus.attackTarget()) placeAt(target->targetX(), target->targetY());
  AnimEffect::atPoint(AnimId::PUFF, x, y, 1);
  teleportMark = true;
}

// Punches vary: the higher the id within its row of seven, the more of the row takes part.
const SkillAnimation* Char::variantOf(const SkillAnimation* anim) const {
  const int id = anim->id;
  int base;
  if (isBetween(id, 0, 6))
    base = 0;
  else if (isBetween(id, 14, 20))
    base = 14;
  else if (isBetween(id, 28, 34) || id == 164)
    base = 28;
  else if (isBetween(id, 63, 69))
    base = 63;
  else if (isBetween(id, 107, 109))
    base = 107;
  else
    return anim;
  const int choice = std::clamp(GameUtil::randomBelow(id - base + 4) - 1, 0, 6);
  const SkillAnimation* variant =
      GameTables::instance().skillAnimation(base == 28 && transformKind == 1 ? 105 : base + choice);
  return variant ? variant : anim;
}

void Char::startSkillAnimation(const SkillAnimation* anim, bool inAir) {
  if (!anim) return;
  skillAnim = anim;
  skillAnimPlaying = variantOf(anim);
  skillInAir = inAir;
  skillFrame = 0;
  skillFrameStarted_ = false;
  frameEffects = {};
  vy = 0;
}

void Char::stepSkillAnimation() {
  if (!skillAnim || isDown()) return;
  if (skillFrameStarted_) {
    ++skillFrame;
    stepFrameEffects();
  }
  skillFrameStarted_ = true;
  if (isTargetLost()) {
    endSkillAnimation();
    focus.mob.reset();
    focus.character.reset();
    hitMarks.clear();
    moveTarget.reset();
    return;
  }
  const std::vector<SkillAnimFrame>* frames = skillAnimFrames();
  if (!isShowingSkill()) {
    if (!arrow) endSkillAnimation();
    return;
  }
  startFrame((*frames)[skillFrame]);
  const bool isLast = skillFrame + 1 == static_cast<int>(frames->size());
  if (isLast && strikesAtEnd()) fireAttack();
  if (!isOwn) faceTarget();
}

// Another character strikes whom the server has named, unless that mob has gone.
bool Char::isTargetLost() const {
  const MobPtr mob = focus.mob.lock();
  return mob && mob->state == MobState::Gone;
}

void Char::stepFrameEffects() {
  for (FrameEffect& effect : frameEffects)
    if (effect.anim && ++effect.step >= static_cast<int>(effect.anim->frames.size())) effect = {};
}

void Char::startFrame(const SkillAnimFrame& now) {
  const auto start = [](FrameEffect& effect, int id, int dx, int dy) {
    if (id != 0) effect = {GameTables::instance().effect(id), 0, dx, dy};
  };
  start(frameEffects[0], now.effect1, now.effect1Dx, now.effect1Dy);
  start(frameEffects[1], now.effect2, now.effect2Dx, now.effect2Dy);
  start(frameEffects[2], now.effect3, now.effect3Dx, now.effect3Dy);
  if (now.throwId >= 100)
    throwDart(now);
  else if (now.throwId > 0)
    shootArrow(now);
}

void Char::shootArrow(const SkillAnimFrame& now) {
  const ArrowStyle* const style = GameTables::instance().arrow(now.throwId - 1);
  if (style) arrow = std::make_shared<Arrow>(self(), *style, x + now.throwDx, y + now.throwDy);
}

void Char::throwDart(const SkillAnimFrame& now) {
  const MapTargetPtr target = focus.attackTarget();
  if (!target) {
    if (charge.kind == Charge::SPHERE || charge.sphereFlies) resetCharge();
    return;
  }
  int aim = 0;
  const int dx = std::abs(target->targetX() - x), dy = target->targetY() - y;
  if (std::abs(dy) * 4 >= dx) {
    const auto boss = std::dynamic_pointer_cast<EffectBoss>(target);
    aim = boss && boss->altSequences ? -20 : dy < 0 ? -3 : 3;
  }
  skillFlight = Dart::launch(*this, now.throwId - 100, skillAnimPlaying, x + direction * (now.throwDx - 10),
                             y + now.throwDy + aim);
}

bool Char::strikesAtEnd() const { return focus.attackTarget() != nullptr; }

// Others turn to whom they hit, and don't stand inside it.
void Char::faceTarget() {
  const MapTargetPtr target = focus.attackTarget();
  if (!target) return;
  const int targetX = target->targetX();
  if (std::abs(targetX - x) < 10) x = targetX + (x > targetX ? 10 : -10);
  turnTo(targetX);
}

void Char::endSkillAnimation() {
  const bool onGround = standsOnGround();
  if (!isOwn) {
    state = onGround ? CharState::Stand : CharState::RemoteStand;
    idleSteps = 0;
  }
  if (!onGround) hoverTicks = 5;
  skillFrame = 0;
  skillAnim = skillAnimPlaying = nullptr;
  frameEffects = {};
  arrow.reset();
  if (charge.isReleasing && !skillFlight) resetCharge();
}

void Char::startCharge(Charge::Kind kind) {
  if (charge.isReleasing || charge.kind == kind) return;
  charge.limitMs = NO_LIMIT_YET;
  charge.ticks = poseTicks = 0;
  charge.kind = kind;
  if (kind == Charge::SPHERE)
    charge.sphereFlies = false;
  else
    charge.startedAt = Clock::currentTimeMillis();
  if (kind == Charge::BEAM) SoundCues::instance().cueCharge();
}

void Char::resetCharge() { charge.reset(); }
