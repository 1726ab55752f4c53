/*
 * Moves a mob on by one step per update: it settles a blow that can no longer be wound up,
 * shortens the HP trail, shows the marks of skills and then runs the current state. Standing and
 * moving alternate: a rested mob with no target near sets off, and a walker near the player or a
 * flyer past its range stands again. The steps leave the picture to show in currentFrame_ and
 * share sequenceStep_, so a new state may begin in the middle of its sequence.
 */
#include <algorithm>
#include <cstdlib>

#include "graphics/effect_data.h"
#include "net/anim_id.h"
#include "net/mob_move.h"
#include "ui/game_canvas.h"
#include "world/char/own_char.h"
#include "world/effects/anim_effect.h"
#include "world/effects/effect_id.h"
#include "world/effects/play_effect.h"
#include "world/effects/power_sparks.h"
#include "world/map/tile_map.h"
#include "world/map_things.h"
#include "world/mob/mob.h"
#include "world/shots/projectile.h"

// What a mob does between two orders of the server.

namespace {

constexpr int TILE = TileMap::TILE_SIZE;

int tick() { return GameCanvas::instance().gameTick; }

// Wraps around, so step 13 of a row of 12 gives entry 1. An empty row gives frame 0 and avoids a
// division by zero.
int entryOf(const Mob::Frames& sequence, int step) {
  return sequence.empty() ? 0 : sequence[step % static_cast<int>(sequence.size())];
}

}  // namespace

void Mob::update() {
  // A mob that is stunned, held or dead would never finish its wind-up, and the hit would stay
  // pending.
  if (blow && !isWindingUp()) PendingHit::land(std::move(blow));
  stepHpTrail();
  if (held) return;
  takeFrameRows();
  showSkillMarks();
  if (state >= MobState::Stand && !GameCanvas::instance().lowGraphic) shootAtChargers();
  if (isTied && everyNth(5)) playEffect(EffectId::ROPE, x, y + 24, 3, 5);
  if (stun.isOn) countStun();
  if (!sprites() || state == MobState::Gone) return;
  trackShadow();
  if (eliteLevel > 0) playAura();
  stepState();
}

void Mob::stepHpTrail() {
  // After a heal the shown value may be below the true one; there is no loss to show then.
  if (hpShownPercent < hpPercent) return;
  // The step grows on two of six ticks, up to 3. The max below stops the trail at the true value:
  // from 61 with a step of 3 it goes to 60, not 58, when 60 is left.
  if (GameCanvas::instance().gameTick % 6 >= 4) hpTrailStep_ = std::min(hpTrailStep_ + 1, 3);
  hpShownPercent = std::max({hpShownPercent - hpTrailStep_, hpPercent, 0});
}

void Mob::showSkillMarks() const {
  if (isDazed && everyNth(5)) AnimEffect::atPoint(AnimId::DIZZY_STARS, x, y, 1);
  if (isAsleep && everyNth(10)) playEffect(EffectId::SLEEP, x, y, 3);
}

// Sparks fly from the mobs into an energy sphere that somebody holds up.
void Mob::shootAtChargers() const {
  // The period depends on the index, so the mobs do not shoot together: mob 0 uses 15, mob 5 uses
  // 25.
  if (isPet || !everyNth(mobIndex * 2 + 15)) return;
  const auto feed = [this](const Char& charger) {
    if (charger.charge.kind != Charge::SPHERE || charger.frame != 32) return;
    constexpr int style = 25;
    // A projectile needs a character to fly to, so this one exists only to mark the point above
    // the charger. No hit is passed along.
    const CharPtr sphere = std::make_shared<Char>();
    sphere->x = charger.x;
    sphere->y = charger.y - charger.bodyHeight;
    Projectile::launch(x + direction * bodyWidth, y, sphere, style, nullptr, true);
  };
  for (const CharPtr& other : MapThings::instance().chars) feed(*other);
  feed(Char::getOwnChar());
}

void Mob::countStun() {
  if (everyNth(5)) AnimEffect::atPoint(AnimId::DIZZY_STARS, x, y, 1);
  if (stun.countDown()) stun.isOn = false;
  // One hurt frame shows for 6 of 20 ticks and the other for 14. For long-legged mobs the second
  // frame has the short part, for the others the first.
  const bool isShort = tick() % 20 < 6;
  currentFrame_ = hurtFrame(isLongLegged() ? isShort : !isShort);
}

// Two frames are shown as the caller asks; longer rows play by themselves.
int Mob::hurtFrame(bool second) const {
  return seqHurt_.size() == 2 ? seqHurt_[second ? 1 : 0] : entryOf(seqHurt_, tick());
}

void Mob::playAura() {
  const PowerSpark& aura = POWER_SPARKS[std::clamp(auraKind, 0, 2)];
  if (everyNth(aura.everyTicks)) AnimEffect::onMob(aura.effectId, pointerTo(this), 1);
}

bool Mob::isStopped() const { return isTied || isDazed || isAsleep; }

void Mob::stepState() {
  // Dying, hurt and dropping come before the test for stopping skills, so that a mob under such a
  // skill can still die, recover or reach the ground.
  if (state == MobState::Dying) return dyingStep();
  if (state == MobState::Hurt) return hurtStep();
  if (state == MobState::Drop) {
    hurtTicks = 0;
    y += ++fallSpeed;
    if (y < spawnY) return;
    y = spawnY;
    state = MobState::Move;
    fallSpeed = 0;
    return;
  }
  if (isStopped()) return;
  if (stun.isOn) {
    const MobTemplate* tmpl = getTemplate();
    if (state == MobState::Move && tmpl && tmpl->moveKind == MobMove::FLIES) bob();
    return;
  }
  switch (state) {
    case MobState::Stand:
      hurtTicks = 0;
      return standStep();
    case MobState::Attack:
      return strikeStep();
    case MobState::Settle:
      hurtTicks = 0;
      // Waits 41 to 45 steps depending on the index; mob 7 goes on at step 43. The abs is for
      // negative indexes, whose remainder would be negative.
      if (++restSteps <= std::abs(mobIndex % 5) + 40) return;
      y -= 2;
      state = MobState::Move;
      restSteps = 0;
      return;
    case MobState::Move:
      hurtTicks = 0;
      return moveStep();
  }
}

void Mob::bob() {
  // Ten steps one way and ten back keep the offset between 0 and 10.
  bobOffset_ += bobDown_ ? -1 : 1;
  if (++bobStep_ < 10) return;
  bobStep_ = 0;
  bobDown_ = !bobDown_;
}

void Mob::stepSequence(const Frames& sequence) {
  // The wrap comes at the next call, not after the last frame. Until then sequenceStep_ equals the
  // length, by which strikeStep sees that the attack has played out.
  if (sequenceStep_ >= static_cast<int>(sequence.size())) sequenceStep_ = 0;
  currentFrame_ = entryOf(sequence, sequenceStep_++);
}

void Mob::standStep() {
  stepSequence(seqStand_);
  const MobTemplate* tmpl = getTemplate();
  const CharPtr other = targetChar.lock();
  const MobPtr otherMob = targetMob.lock();
  // Flyers rest 1 to 3 steps, the others 11 to 20: mob 7 is rested at step 2 or step 18.
  const bool isRested =
      ++restSteps >
      (tmpl && tmpl->moveKind >= MobMove::FLIES ? std::abs(mobIndex % 3) : std::abs(mobIndex % 10) + 10);
  const bool isAlone =
      (!other || std::abs(other->x - x) > 80) && (!otherMob || std::abs(otherMob->x - x) > 80);
  if (isRested && isAlone) state = MobState::Move;
  if (everyNth(restSteps % 20 + 10) && (other || otherMob))
    direction = x < (other ? other->x : otherMob->x) ? 1 : -1;
  // Stays last, because it takes back a change to Move made above while the hold lasts.
  if (standHold <= 0) return;
  --standHold;
  state = MobState::Stand;
}

void Mob::moveStep() {
  // A frozen mob keeps its picture, while a rooted one stays in place but plays its standing
  // sequence.
  if (frozen) return;
  if (rooted || rootedB) return stepSequence(seqStand_);
  // The template is there: update gets this far only with sprites, and those come from the
  // template.
  const MobTemplate& tmpl = *getTemplate();
  if (tmpl.moveKind == MobMove::STANDS)
    currentFrame_ = templateId == RESTLESS ? entryOf(seqStand_, tick()) : 0;
  else if (tmpl.moveKind < MobMove::FLIES)
    walk(tmpl);
  else
    fly(tmpl);
}

void Mob::walk(const MobTemplate& tmpl) {
  const bool even = everyNth(2);
  // Speed 1 moves on every second step only. Speed 2 alternates between 2 and 1, and from 3 on
  // mobs with an odd index are faster by 1.
  if (tmpl.moveSpeed == 1 && !even) return;
  int step = 1;
  if (tmpl.moveSpeed > 2)
    step = tmpl.moveSpeed + std::abs(mobIndex % 2);
  else if (tmpl.moveSpeed != 1)
    step = even ? tmpl.moveSpeed : tmpl.moveSpeed - 1;
  x += direction * step;
  if (x > spawnX + tmpl.roamRange)
    direction = -1;
  else if (x < spawnX - tmpl.roamRange)
    direction = 1;

  // It notices the player, and backs off when the player is too close.
  const int way = Char::getOwnChar().x - x;
  // With the player 12 to the right, the mob turns right, steps 10 to the left and stands for 20
  // steps. At 20 to 39 away it turns and stands without stepping back.
  if (std::abs(way) < 40 && std::abs(x - spawnX) < tmpl.roamRange) {
    direction = way < 0 ? -1 : 1;
    if (std::abs(way) < 20) x -= direction * 10;
    state = MobState::Stand;
    standHold = 20;
  }
  stepSequence(bodyWidth < 31 ? seqWalkSmall_ : seqWalk_);
}

void Mob::fly(const MobTemplate& tmpl) {
  const bool settles = tmpl.moveKind == MobMove::FLIES_AND_SETTLES;
  const int step = std::abs(mobIndex % 2) + tmpl.moveSpeed;
  x += direction * step;
  // Height changes on 7 of 10 ticks. Flyers that settle get an extra 0 or 1, which makes their
  // path uneven.
  if (tick() % 10 > 2)
    y += verticalDirection * (settles ? step + (tick() + std::abs(mobIndex % 2)) % 2 : step);
  if (std::abs(x - spawnX) > tmpl.roamRange) {
    direction = x > spawnX ? -1 : 1;
    state = MobState::Stand;
    restSteps = 0;
    standHold = tick() % 20 + 20;
  }
  // Keeps the flight between one tile below the spawn and 20 to 29 above it; the upper limit
  // varies with the tick.
  if (y > spawnY + TILE)
    verticalDirection = -1;
  else if (y < spawnY - tick() % 10 - 20)
    verticalDirection = 1;
  stepSequence(seqWalk_);
  // On touching ground such a flyer turns upward, and on 4 of 10 ticks it lands on the tile's top
  // edge instead.
  if (!settles || !TileMap::instance().tileTypeAtPixelHas(x, y, Standable)) return;
  verticalDirection = -1;
  if (tick() % 10 < 6) return;
  y = TileMap::snapToTile(y);
  restSteps = 0;
  state = MobState::Settle;
}

void Mob::hurtStep() {
  if (everyNth(4)) currentFrame_ = hurtFrame(currentFrame_ == hurtFrame(false));
  --hurtTicks;
  // With two hurt frames the state ends only while the second is showing, so hurtTicks may run
  // below 0 before that.
  if (hurtTicks <= 0 && (seqHurt_.size() != 2 || currentFrame_ == hurtFrame(true))) return endHurt();
  const MobTemplate* tmpl = getTemplate();
  const CharPtr attacker = lastAttacker.lock();
  // The push follows the attacker's facing, 2 per step, and stops at the border of the roaming
  // range.
  if (attacker && tmpl->moveKind != MobMove::STANDS && std::abs(x - spawnX) < tmpl->roamRange)
    x += 2 * attacker->direction;
}

void Mob::endHurt() {
  const CharPtr attacker = lastAttacker.lock();
  lastAttacker.reset();
  if (hp == 0) {
    state = MobState::Dying;
    // Returns before clearCounts, which would wipe the fall and drift set for the death.
    if (!attacker) return;
    fallSpeed = -3;
    driftX = 2 * attacker->direction;
    dieTicks = 0;
    return;
  }
  state = MobState::Move;
  if (attacker) {
    // Turns against the attacker's facing. Within 23 of the attacker the mob stands instead of
    // walking on.
    direction = -attacker->direction;
    if (std::abs(x - attacker->x) <= 23) state = MobState::Stand;
  }
  clearCounts();
  hurtTicks = 0;
}

// The shadow lies on the ground below; a long way down it takes some steps to get there.
void Mob::trackShadow() {
  const TileMap& map = TileMap::instance();
  if (groundY_ < 1 || map.tileTypeAtPixelHas(x, groundY_, Standable)) return;
  // Over empty space the search goes down; inside a tile that cannot be stood on, the shadow
  // returns to the feet.
  shadowSearching_ = map.tileTypeAtPixel(x, groundY_) == 0;
  if (!shadowSearching_) groundY_ = y;
  // groundY_ keeps its value between updates, so ground 25 tiles below is found in the third one.
  for (int steps = 0; shadowSearching_ && steps < 10; ++steps) {
    groundY_ += TILE;
    if (!map.tileTypeAtPixelHas(x, groundY_, Standable)) continue;
    groundY_ -= groundY_ % TILE;
    break;
  }
}
