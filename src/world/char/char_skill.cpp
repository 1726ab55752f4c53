#include <algorithm>
#include <cstdlib>

#include "base/clock.h"
#include "base/game_util.h"
#include "net/anim_id.h"
#include "sound/sound_cues.h"
#include "world/char/char.h"
#include "world/effects/anim_effect.h"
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
constexpr int LARGE_BLOW = 105;      // of the transformed

bool isBetween(int value, int first, int last) { return value >= first && value <= last; }

// The blows with fists and feet stand in rows of seven. The first one of the row, or -1 for other skills.
int rowOfBlows(int id) {
  if (id == 164) return 28;
  for (const int first : {0, 14, 28, 63})
    if (isBetween(id, first, first + 6)) return first;
  return -1;
}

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
  leaptAt = Clock::currentTimeMillis();
}

// Punches vary: the higher the id within its row of seven, the more of the row takes part.
const SkillAnimation* Char::variantOf(const SkillAnimation* anim) const {
  const int id = anim->id;
  const int base = isBetween(id, 107, 109) ? 107 : rowOfBlows(id);
  if (base < 0) return anim;
  const int choice = std::clamp(GameUtil::randomBelow(id - base + 4) - 1, 0, 6);
  const SkillAnimation* variant =
      GameTables::instance().skillAnimation(base == 28 && transformKind == 1 ? LARGE_BLOW : base + choice);
  return variant ? variant : anim;
}

bool Char::playsSkillSounds() const {
  const int id = skillPlay.anim->id;
  return rowOfBlows(id) >= 0 || id == LARGE_BLOW || id == 183 || id == 186 || id == 192;
}

void Char::startSkillAnimation(const SkillAnimation* anim, bool inAir) {
  if (!anim) return;
  if (isTargetLost()) focus.dropAttackTarget();  // or the skill would end at once
  skillPlay = {variantOf(anim), inAir};
  vy = 0;
}

// It runs on whatever happens to the figure, but only who is free throws, strikes and turns to the target.
void Char::playSkill() {
  if (!skillPlay.anim) return;
  skillPlay.step();
  if (isTargetLost()) {
    endSkill();
    focus.dropAttackTarget();
    hitMarks.clear();
    moveTarget.reset();
    return;
  }
  const SkillAnimFrame* const now = skillPlay.now();
  if (!now && !arrow) endSkill();
  if (!now || isStopped()) return;
  if (now->throwId >= 100)
    throwDart(*now);
  else if (now->throwId > 0)
    shootArrow(*now);
  if (skillPlay.isLast() && strikesAtEnd()) fireAttack();
  if (!isOwn) faceTarget();
}

// Another character strikes whom the server has named, unless that mob has gone.
bool Char::isTargetLost() const {
  const MobPtr mob = focus.mob.lock();
  return mob && mob->state == MobState::Gone;
}

void Char::shootArrow(const SkillAnimFrame& now) {
  const ArrowStyle* const style = GameTables::instance().arrow(now.throwId - 1);
  if (style) arrow = std::make_shared<Arrow>(self(), *style, x + now.throwDx, y + now.throwDy);
}

void Char::throwDart(const SkillAnimFrame& now) {
  const MapTargetPtr target = focus.attackTarget();
  if (!target) return;
  int aim = 0;
  const int dx = std::abs(target->targetX() - x), dy = target->targetY() - y;
  if (std::abs(dy) * 4 >= dx) {
    const auto boss = std::dynamic_pointer_cast<EffectBoss>(target);
    aim = boss && boss->altSequences ? -20 : dy < 0 ? -3 : 3;
  }
  skillFlight = Dart::launch(*this, now.throwId - 100, skillPlay.anim, x + direction * (now.throwDx - 10),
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

void Char::endSkill() {
  const bool onGround = standsOnGround();
  if (!isOwn && !isDown()) {
    state = onGround ? CharState::Stand : CharState::RemoteStand;
    idleSteps = 0;
  }
  if (!onGround) hoverTicks = 5;
  skillPlay.end();
  arrow.reset();
  if (charge.isReleased && !skillFlight) charge.end();
}

// What is charged ends with the skill, or now if none comes of it.
void Char::strikeWith(const SkillAnimation* anim) {
  charge.isReleased = true;
  if (anim) useSkill(anim, !standsOnGround());
  if (!isStriking()) charge.end();
}

void Char::startCharge(Charge::Kind kind) {
  if (charge.kind == kind) return;
  charge = {.kind = kind, .limitMs = NO_LIMIT_YET, .startedAt = Clock::currentTimeMillis()};
  if (kind == Charge::BEAM) SoundCues::instance().cueCharge();
}
