#include <utility>

#include "graphics/anchor.h"
#include "graphics/small_image_table.h"
#include "net/requests/request_service.h"
#include "world/char/char.h"
#include "world/effects/effect_anim.h"
#include "world/effects/hit_effect.h"
#include "world/effects/hit_sparks.h"
#include "world/game_tables.h"
#include "world/mob/mob.h"
#include "world/shots/dart.h"
#include "world/skill/skill.h"
#include "world/skill/skill_animation.h"

// The moment in which a skill strikes: whom it hits, what the server is told, and the marks on the targets.

void Char::fireAttack() {
  const SkillAnimation* anim = skillFlight ? skillFlight->skillAnimation : skillAnimPlaying;
  if (!anim) return;
  std::vector<MobPtr> mobs;
  std::vector<CharPtr> chars;
  if (isOwn) {
    const MobPtr mob = focus.mob.lock();
    const CharPtr other = focus.character.lock();
    if (mob && !(other && usesKind(SkillKind::FOR_OTHERS)))
      mobs.push_back(mob);
    else if (other)
      chars.push_back(other);
  } else {
    for (const Weak<Mob>& mob : std::exchange(hitMobs, {}))
      if (mob) mobs.push_back(mob.lock());
    for (const Weak<Char>& other : std::exchange(hitChars, {}))
      if (other) chars.push_back(other.lock());
    if (mobs.empty() && chars.empty()) return;
  }

  const EffectAnim* hit = GameTables::instance().effect(anim->hitEffect);
  hitMarks.clear();
  for (const MobPtr& mob : mobs)
    hitMarks.push_back({0, usesKind(SkillKind::AT_ONCE) ? nullptr : mob, nullptr, hit});
  for (const CharPtr& other : chars) hitMarks.push_back({0, nullptr, other, hit});
  if (!isOwn) return;
  if (hitMarks.empty()) resetCharge();
  if (usesKind(SkillKind::AT_ONCE) || attackSent) return;
  std::vector<MobId> mobIds;
  std::vector<int> charIds;
  for (const MobPtr& mob : mobs) mobIds.push_back(mob->id());
  for (const CharPtr& other : chars) charIds.push_back(other->charId);
  RequestService::instance().attack(mobIds, charIds, direction, focus.mob ? 1 : focus.character ? 2 : 0);
  attackSent = true;
}

void Char::advanceHitMarks() {
  for (HitEffect& mark : hitMarks) {
    if (!mark.applied) strikeMark(mark);
    ++mark.frame;
  }
  std::erase_if(hitMarks, [](const HitEffect& mark) {
    return !mark.anim || mark.frame >= static_cast<int>(mark.anim->frames.size());
  });
}

// The target shows that it was hit.
void Char::strikeMark(HitEffect& mark) {
  mark.applied = true;
  if (const CharPtr other = mark.character.lock()) {
    if (other->charId >= 0) other->showHurt();
    HitSparks::instance().add(other->x, other->y - other->bodyHeight / 2, direction);
  } else if (const MobPtr mob = mark.mob.lock()) {
    mob->startHurt();
    mob->lastAttacker = self();
    HitSparks::instance().add(mob->x, mob->y - mob->bodyHeight / 2, direction);
  }
}

void Char::paintHitSparks(Canvas& g) const {
  for (const HitEffect& mark : hitMarks) {
    const MobPtr mob = mark.mob.lock();
    const CharPtr other = mark.character.lock();
    if (mark.imageId() < 0 || (!mob && !other)) continue;
    const int atX = mob ? mob->x : other->x, atY = mob ? mob->y - mob->hitHeight() : other->y;
    SmallImageTable::paint(g, mark.imageId(), atX, atY, 0, Anchor::BOTTOM_CENTER);
  }
}
