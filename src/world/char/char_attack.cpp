/*
 * Turns a skill's strike into effects on its targets. fireAttack swaps the gathered hitTargets for
 * fresh hitMarks, advanceHitMarks strikes each mark once and then moves it on by a frame per call,
 * and paintHitSparks draws the current picture on the target. Marks outlive the strike, so they
 * hold their targets weakly and each use locks the target again.
 */
#include <utility>

#include "graphics/anchor.h"
#include "graphics/small_image_table.h"
#include "world/char/char.h"
#include "world/effects/effect_anim.h"
#include "world/effects/hit_effect.h"
#include "world/effects/hit_sparks.h"
#include "world/game_tables.h"
#include "world/mob/mob.h"
#include "world/shots/dart.h"
#include "world/skill/skill.h"
#include "world/skill/skill_animation.h"

// The moment in which a skill strikes: whom it hits, and the marks on the targets.

// The skill whose shot is in the air, else the one that plays; null without either.
const SkillAnimation* Char::strikingSkill() const {
  return skillFlight ? skillFlight->skillAnimation : skillPlay.anim;
}

void Char::fireAttack() {
  const SkillAnimation* const skill = strikingSkill();
  if (!skill || hitTargets.empty()) return;
  const EffectAnim* const hit = GameTables::instance().effect(skill->hitEffect);
  hitMarks.clear();
  // The exchange leaves hitTargets empty, so a second call before new targets are gathered returns
  // early and keeps the marks that are still playing.
  for (const Weak<MapTarget>& target : std::exchange(hitTargets, {}))
    if (target) hitMarks.push_back({0, target, hit});
}

void Char::advanceHitMarks() {
  for (HitEffect& mark : hitMarks) {
    if (!mark.applied) strikeMark(mark);
    ++mark.frame;
  }
  // The strike comes before this, so a mark without an animation still hurts its target and then
  // goes at once. One with three frames goes in the third call.
  std::erase_if(hitMarks, [](const HitEffect& mark) {
    return !mark.anim || mark.frame >= static_cast<int>(mark.anim->frames.size());
  });
}

// The target shows that it was hit.
void Char::strikeMark(HitEffect& mark) {
  // Set before the target is looked up, so a target that is gone is not tried again.
  mark.applied = true;
  const MapTargetPtr target = mark.target.lock();
  if (const auto other = std::dynamic_pointer_cast<Char>(target)) {
    // A character with a negative id gets the sparks but does not show the hurt.
    if (other->charId >= 0) other->showHurt();
    HitSparks::instance().add(other->x, other->y - other->bodyHeight / 2, direction);
  } else if (const auto mob = std::dynamic_pointer_cast<Mob>(target)) {
    mob->startHurt();
    mob->lastAttacker = self();
    HitSparks::instance().add(mob->x, mob->y - mob->bodyHeight / 2, direction);
  }
}

void Char::paintHitSparks(Canvas& g) const {
  for (const HitEffect& mark : hitMarks) {
    const MapTargetPtr target = mark.target.lock();
    if (mark.imageId() < 0 || !target) continue;
    const auto mob = std::dynamic_pointer_cast<Mob>(target);
    const int y = mob ? mob->y - mob->hitHeight() : target->targetY();
    SmallImageTable::paint(g, mark.imageId(), target->targetX(), y, 0, Anchor::BOTTOM_CENTER);
  }
}
