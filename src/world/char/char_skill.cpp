#include <algorithm>
#include <cstdlib>

#include "base/clock.h"
#include "base/game_util.h"
#include "net/requests/request_service.h"
#include "net/skill_id.h"
#include "net/skill_phase.h"
#include "sound/sound_cues.h"
#include "world/char/own_char.h"
#include "world/effects/anim_effect.h"
#include "world/effects/effect_anim.h"
#include "world/effects/hit_effect.h"
#include "world/effects/play_effect.h"
#include "world/effects/screen_effects.h"
#include "world/game_tables.h"
#include "world/map/tile_map.h"
#include "world/mob/effect_boss.h"
#include "world/mob/mob.h"
#include "world/shots/arrow.h"
#include "world/shots/dart.h"
#include "world/skill/skill.h"
#include "world/skill/skill_animation.h"

// Using a skill: what it costs, how the body plays it, and what charges it.

namespace {

constexpr int NO_LIMIT_YET = 50000;  // ms, more than any charge takes; the server sends the real one

void tellServer(int phase) { RequestService::instance().skillState(phase); }

void stopActing() { Char::getOwnChar().autoActTicks = 0; }

// The skill animations from 27 on that hold a pose instead; the second client plays two of them.
bool isPoseSkill(int templateId) {
  return templateId >= 27 && templateId <= (Client::current().isSecond() ? 28 : 30);
}

bool isBetween(int value, int first, int last) { return value >= first && value <= last; }

}  // namespace

bool Char::usesKind(int skillKind) const { return currentSkill && currentSkill->tmpl->kind == skillKind; }

bool Char::isChargeSkill() const {
  if (charge.sphereFlies || !currentSkill) return false;
  const int id = currentSkill->tmpl->templateId;
  return id == SkillId::SPHERE || id == SkillId::BEAM;
}

void Char::useSkill(const SkillAnimation* anim, bool inAir) {
  attackSent = false;
  if (isBlocked) return;
  const bool ownSkill = isOwn && currentSkill;
  if (ownSkill && !mayUseSkill()) return;
  if (isOwn && (isHypnotised || isDazed || skillFlight)) return;
  if (TileMap::instance().isNoCombatMap()) return;
  if (ownSkill && (!paySkill() || !beginOwnSkill())) return;
  if (anim) startSkillAnimation(substitute(anim), inAir);
}

// What the skill itself asks of the own character and its focus.
bool Char::mayUseSkill() {
  const int templateId = currentSkill->tmpl->templateId;
  if (templateId == SkillId::LAST_STAND && hp <= maxHp / 10) return false;
  const MobPtr mob = focus.mob.lock();
  const CharPtr other = focus.character.lock();
  if ((!mob && !other) || (mob && !mob->isAlive()) || (other && other->isDown())) resetCharge();
  const bool somebodyIsTied = tie.isTied || (other && other->tie.isTied) || (mob && mob->holdSkillId != 0);
  return templateId != SkillId::CHAINS || !somebodyIsTied;
}

// Takes the cost; false when the skill still cools down or lacks its target.
bool Char::paySkill() {
  if (usesKind(SkillKind::FOR_OTHERS) && !focus.character) return false;
  if (currentSkill->isCooling()) {
    currentSkill->triedWhileCooling = true;
    return false;
  }
  takeSkillCost();
  return true;
}

void Char::takeSkillCost() {
  currentSkill->lastUseTime = Clock::currentTimeMillis();
  const bool takesAll = currentSkill->tmpl->subType == SkillTemplate::ALL;
  getOwnChar().loseMp(takesAll ? mp - 1 : currentSkill->cost(maxMp));
  --stamina;
}

// Skills that the server plays, that hold a pose or that go on by themselves. False without an animation.
bool Char::beginOwnSkill() {
  const int templateId = currentSkill->tmpl->templateId;
  SoundCues& sounds = SoundCues::instance();
  if (isPoseSkill(templateId)) {
    startPose();
    return false;
  }
  switch (templateId) {
    case SkillId::HEAL:
      sounds.cueRevive();
      break;
    case SkillId::FLASH:
      tellServer(SkillPhase::FLASH);
      ScreenEffects::instance().flash();
      sounds.cueFlashSkill();
      break;
    case SkillId::RECHARGE:
      recharging = !recharging;
      if (recharging) recharge.start();
      tellServer(recharging ? SkillPhase::RECHARGE : SkillPhase::RECHARGE_ENDS);
      break;
    case SkillId::EXPLOSION:
      sounds.cueGong();
      tellServer(SkillPhase::HEAT);
      startCharge(Charge::EXPLOSION);
      break;
    case SkillId::TRANSFORM:
      if (transformKind != 0)
        stopActing();
      else
        startPose();
      return false;
    case SkillId::SUMMON:
      tellServer(SkillPhase::RELEASE);
      break;
    case SkillId::WHISTLE:
      tellServer(SkillPhase::WHISTLE);
      return false;
    case SkillId::SHIELD:
      tellServer(SkillPhase::SHIELD);
      return false;
    default:
      break;
  }
  return true;
}

void Char::startPose() {
  if (charge.isReleasing) return;
  SoundCues::instance().cueGong();
  tellServer(SkillPhase::POSE);
  poseTicks = 0;
  transformPose = true;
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
    playEffect(23, x, y + bodyHeight / 2, 3, 2);
    return entry(id - 44);
  }
  return anim;
}

void Char::jumpOntoTarget() {
  if (const MapTargetPtr target = focus.attackTarget()) {
    x = target->targetX();
    y = target->targetY();
    moveTarget.reset();
  }
  AnimEffect::atPoint(60, x, y, 1);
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

// Some skills are for the dead; what others use on whom, the server has settled.
bool Char::isTargetLost() const {
  const MobPtr mob = focus.mob.lock();
  if (mob && mob->state == MobState::Gone) return true;
  const CharPtr other = focus.character.lock();
  return isOwn && !usesKind(SkillKind::FOR_OTHERS) && other && other->state == CharState::Dead;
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
  if (!isOwn || !currentSkill) return;
  SoundCues& sounds = SoundCues::instance();
  switch (currentSkill->tmpl->templateId) {
    case SkillId::WAVE_EARTH:
      sounds.cueWaveEarth();
      break;
    case SkillId::WAVE_OLVREN:
      sounds.cueWaveOlvren();
      break;
    case SkillId::WAVE_TEKKAR:
      sounds.cueWaveTekkar();
      break;
    case SkillId::BEAM:
      sounds.cueLaserOlvren();
      break;
  }
}

bool Char::strikesAtEnd() const {
  if (focus.mob) return true;
  if (!focus.character) return false;
  return !isOwn || ((canAttackChar(focus.character.lock()) || usesKind(SkillKind::FOR_OTHERS)) && !arrow &&
                    !skillFlight);
}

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

void Char::useCurrentSkillNow() {
  stopActing();
  if (currentSkill) useSkill(GameTables::instance().skillAnimation(currentSkill->id), !standsOnGround());
}

void Char::sendPointSkill(int templateId) {
  int targetX = -1, targetY = -1;
  if (const MobPtr mob = focus.mob.lock()) {
    targetX = mob->x;
    targetY = mob->y;
  }
  const CharPtr other = focus.character.lock();
  if (other && !other->nameMarkDollar && !other->nameMarkHash) {
    targetX = other->x;
    targetY = other->y;
  }
  RequestService::instance().useSpecialSkill(templateId, x, y, direction, targetX, targetY);
}

void Char::startCharge(Charge::Kind kind) {
  if (charge.isReleasing) return;
  if (isOwn) stopActing();
  if (charge.kind == kind) return;
  charge.limitMs = NO_LIMIT_YET;
  charge.ticks = poseTicks = 0;
  if (isOwn) {
    inputLocked = true;
    if (kind != Charge::EXPLOSION) tellServer(SkillPhase::CHARGE);
  }
  charge.kind = kind;
  if (kind == Charge::SPHERE)
    charge.sphereFlies = false;
  else
    charge.startedAt = Clock::currentTimeMillis();
  if (kind == Charge::BEAM) SoundCues::instance().cueCharge();
}

void Char::pressChargeSkill() {
  if (stun.isOn || boardingTransport) return stopActing();
  if (!currentSkill) return;
  if (currentSkill->isCooling())
    currentSkill->triedWhileCooling = true;
  else if (currentSkill->tmpl->templateId == SkillId::SPHERE)
    startCharge(Charge::SPHERE);
  else if (currentSkill->tmpl->templateId == SkillId::BEAM)
    startCharge(Charge::BEAM);
}

void Char::resetCharge() {
  charge.reset();
  if (!isOwn) return;
  if (!isDown()) inputLocked = false;
  stopActing();
}
