#include <cstdlib>

#include "net/mob_move.h"
#include "sound/sound_cues.h"
#include "ui/game_canvas.h"
#include "world/camera.h"
#include "world/char/char.h"
#include "world/mob/mob.h"
#include "world/shots/projectile.h"

// A mob attacks when the server says so: it turns to its target, winds up, and strikes or shoots.

void Mob::windUpAgainst(int targetX, int targetY) {
  clearCounts();
  sequenceStep_ = 0;
  state = MobState::Attack;
  direction = x < targetX ? 1 : -1;
  isFarAttack = std::abs(targetX - x) >= 2 * bodyWidth || std::abs(targetY - y) >= 2 * bodyHeight;
}

// The mob winds up for one blow at a time. A hit that comes meanwhile, or from a dead mob or a boss, which
// strikes by other orders, lands at once.
void Mob::attackChar(PendingHitPtr hit) {
  const CharPtr target = hit->target.lock();
  if (!target || blow || !isAlive() || isBoss()) return PendingHit::land(std::move(hit));
  blow = std::move(hit);
  targetMob.reset();
  targetChar = target;
  windUpAgainst(target->x, target->y);
}

void Mob::attackMob(const MobPtr& target) {
  if (!isAlive()) return;
  PendingHit::land(std::move(blow));
  targetMob = target;
  targetChar.reset();
  windUpAgainst(target->x, target->y);
  if (!isFarAttack) x = target->x - direction * bodyWidth;
}

bool Mob::isWindingUp() const {
  return state == MobState::Attack && sprites() && !held && !stun.isOn && !isStopped();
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
        (templateId <= PROJECTILE_BOSS || templateId == RESTLESS) && std::abs(x - spawnX) > tmpl->roamRange;
    if ((other || otherMob) && tmpl->moveKind >= MobMove::FLIES && !rooted)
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
  if (!isFarAttack) {
    PendingHit::land(std::move(blow));
    if (otherMob) otherMob->startHurt();
    return;
  }
  const int muzzleX = x + direction * bodyWidth, style = getTemplate()->projectileStyle;
  if (other) return Projectile::launch(muzzleX, y, other, style, std::move(blow));
  if (!otherMob) return;
  const CharPtr aim = std::make_shared<Char>();
  aim->x = otherMob->x;
  aim->y = otherMob->y;
  Projectile::launch(muzzleX, y, aim, style);
}
