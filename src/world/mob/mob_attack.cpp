#include <cstdlib>

#include "sound/sound_cues.h"
#include "ui/game_canvas.h"
#include "world/camera.h"
#include "world/char/char.h"
#include "world/mob/mob.h"
#include "world/shots/projectile.h"

// A mob attacks when the server says so: it turns to its target, winds up, and strikes or shoots.

void Mob::attackChar(const CharPtr& target) {
  hitPending = true;
  targetMob.reset();
  targetChar = target;
  clearCounts();
  sequenceStep_ = 0;
  state = MobState::Attack;
  direction = x < target->x ? 1 : -1;
  isFarAttack = std::abs(target->x - x) >= 2 * bodyWidth || std::abs(target->y - y) >= 2 * bodyHeight;
}

void Mob::attackMob(const MobPtr& target) {
  if (!isAlive()) return;
  hitPending = true;
  targetMob = target;
  targetChar.reset();
  clearCounts();
  sequenceStep_ = 0;
  state = MobState::Attack;
  direction = x < target->x ? 1 : -1;
  isFarAttack = std::abs(target->x - x) >= 2 * bodyWidth || std::abs(target->y - y) >= 2 * bodyHeight;
  if (!isFarAttack) x = target->x - direction * bodyWidth;
}

// The blow falls at the end of the wind-up; then the rest of the attack plays.
void Mob::strikeStep() {
  const Frames& sequence = isFarAttack ? seqAttackFar_ : seqAttack_;
  const int length = static_cast<int>(sequence.size());
  if (sequenceStep_ < length) {
    stepSequence(sequence);
    const bool isHeard = Camera::instance().showsColumn(x);
    if (isHeard && !isFarAttack && everyNth(2)) SoundCues::instance().cueHit(false);
  }
  if (hitDealt && sequenceStep_ >= length) {
    clearCounts();
    sequenceStep_ = 0;
    state = MobState::Stand;
    return;
  }
  const CharPtr other = targetChar.lock();
  const MobPtr otherMob = targetMob.lock();
  if (!hitDealt) {
    const MobTemplate* tmpl = getTemplate();
    const bool strikesAtOnce =
        (templateId < 73 || templateId == 76) && std::abs(x - spawnX) > tmpl->roamRange;
    if ((other || otherMob) && tmpl->moveKind >= MobTemplate::Flies && !rooted)
      y += ((other ? other->y : otherMob->y) - y) / 20;
    if (++windUp >= length || strikesAtOnce) {
      hitDealt = true;
      strike();
    }
    if (other || otherMob) direction = x < (other ? other->x : otherMob->x) ? 1 : -1;
  }
  const bool shakes = templateId == 89 || (templateId == 88 && isFarAttack);
  if (sequenceStep_ == 5 && shakes && other && other->isOwn) Camera::instance().shake(2);
}

void Mob::strike() {
  const CharPtr other = targetChar.lock();
  const MobPtr otherMob = targetMob.lock();
  if (!isFarAttack) return dealHit();
  hitPending = false;
  if (other) return shootAt(other, hitDamage, hitMpDamage, getTemplate()->projectileStyle);
  if (!otherMob) return;
  const CharPtr aim = std::make_shared<Char>();
  aim->charId = -100;
  aim->x = otherMob->x;
  aim->y = otherMob->y;
  shootAt(aim, 0, Projectile::APPLY_NOTHING, getTemplate()->projectileStyle);
}

void Mob::dealHit() {
  if (const CharPtr target = targetChar.lock())
    target->takeDamage(hitDamage, hitMpDamage, false, true);
  else if (const MobPtr other = targetMob.lock())
    other->startHurt();
  hitPending = false;
}

void Mob::shootAt(const CharPtr& target, int64_t damage, int mpLoss, int style) const {
  Projectile::launch(x + direction * bodyWidth, y, damage, mpLoss, target, style);
}
