/*
 * Advances a character by one step. update first lets passTime run what goes on in any condition,
 * such as shots, countdowns and hits, and then calls act unless the character is held, captured or
 * hidden. act picks one source for the figure, from a script through stun, transformation and
 * charge to normal movement, and lays the skill's pose over it afterwards. The regeneration pulses
 * are shared by the characters and are advanced separately by updatePulses.
 */
#include <algorithm>

#include "base/clock.h"
#include "net/anim_id.h"
#include "ui/game_canvas.h"
#include "world/camera.h"
#include "world/char/char_effect.h"
#include "world/char/own_char.h"
#include "world/effects/anim_effect.h"
#include "world/effects/effect_id.h"
#include "world/effects/play_effect.h"
#include "world/map/tile_map.h"
#include "world/mob/mob.h"
#include "world/shots/arrow.h"
#include "world/shots/dart.h"
#include "world/skill/skill_animation.h"
#include "world/talk/speech_bubble.h"

namespace {

constexpr int LONGEST_HOLD = 151;  // steps

}  // namespace

void Char::update() {
  passTime();
  if (heldByEffect)
    frame = 23;
  else if (captured && cameraFollows)
    aimCamera();
  else if (!captured && !hiddenByEffect)
    act();
}

void Char::passTime() {
  playSkill();
  // The local copy keeps the shot alive even if its own update clears the member; the same goes
  // for the next line.
  if (const std::shared_ptr<Arrow> shot = arrow) shot->update();
  if (const std::shared_ptr<Dart> shot = skillFlight) shot->update();
  advanceHitMarks();
  if (speech) speech->update();
  afterimage.fade();
  if (countdownSeconds > 0) countdownSeconds = std::max(0, countdownSeconds - countdownSecond.take());
  heldTicks = heldByEffect ? heldTicks + 1 : 0;
  // The 152nd held step in a row frees the character, and since this runs before the test in
  // update, it can act in that same step.
  if (heldTicks > LONGEST_HOLD) heldByEffect = false;
  updateFusion();
  updateVanished();
  updateBackItem();
  landHits();
  shownHp.follow(seenHp());
}

bool Char::isStopped() const {
  const bool isUnderSkill = stun.isOn || isDazed || isAsleep || isBlocked;
  return isDown() || isUnderSkill || heldByEffect || captured || hiddenByEffect;
}

void Char::act() {
  updateCompanionPet();
  // Death waits until the hits still on their way have landed, which passTime sees to before act
  // runs.
  if (isOutOfHp() && !isDown() && hitsOnTheWay.empty()) startDying(x, y);
  // A running script replaces the rest of the step, so status effects, sounds and movement wait
  // until it is over.
  if (script.isPlaying) {
    if (isDown() || script.deadline < GameCanvas::instance().timeNow) script.isPlaying = false;
    playScript();
    if (hasShadow) findGround();
    return;
  }
  updateStatusEffects();
  if (focus.character && focus.character->y < 0) focus.character.reset();
  if (sparkle && everyNth(25)) AnimEffect::onCharacter(AnimId::SPARKLE, self(), 1);
  updateSounds();
  if (isBlocked && !isDown()) return;

  if (stun.isOn)
    updateStunned();
  else if (transformPose)
    updateTransformPose();
  else if (charge.isGrowing())
    updateCharge();
  else
    updateNormalFrame();
  // Comes after the branches above because they write frame too, and the skill's pose has to win.
  if (!isStopped() && !transformPose) poseForSkill();
  updateAura();
  measure();
}

// Whatever the legs do, the figure shows the pose of the skill that it uses.
void Char::poseForSkill() {
  const SkillAnimFrame* const now = skillPlay.now();
  if (!now) return;
  motionTicks = 0;
  frame = now->pose;
}

// The figure swings 10 pixels down and up again.
void Char::swing() {
  // With bobRising false the offset grows by 1 for ten steps, then shrinks by 1 for the next ten.
  bobOffset += bobRising ? -1 : 1;
  if (++bobStep < 10) return;
  bobStep = 0;
  bobRising = !bobRising;
}

void Char::updateNormalFrame() {
  if (hasShadow) findGround();
  if (inTransport) return;
  if (pet) followPet();
  // Whoever is tied, dazed, asleep or holding a rope doesn't reach updateMovingFrame and so
  // neither moves nor regenerates here.
  if (isTied) {
    if (everyNth(5)) playEffect(EffectId::ROPE, x, y + 24, 3, 5);
  } else if (isDazed || isAsleep) {
    return;
  } else if (rope) {
    updateTying();
  } else {
    updateMovingFrame();
  }
}

void Char::updateMovingFrame() {
  if (hp > 0) regenerate();
  if (cameraFollows) aimCamera();
  // A false result ends the step before the mount and the body effects are updated.
  if (!findWay()) return;
  updateState();
  updateAfterState();
}

// Turns on for one update and off at the next, even if the interval has passed again. With an
// interval of 500 and lastTime 1000, an update at 1490 leaves it off and one at 1500 turns it on.
// Calling this more than once per step would let characters miss the pulse.
void Char::Shared::Pulse::update(int64_t now) {
  isOn = !isOn && now - lastTime >= interval;
  if (isOn) lastTime = now;
}

void Char::updatePulses() {
  const int64_t now = Clock::currentTimeMillis();
  shared().shortPulse.update(now);
  shared().longPulse.update(now);
}

void Char::regenerate() {
  if (shared().shortPulse.isOn) {
    for (const CharEffect& bonus : timedBonuses) {
      using enum CharEffectTemplate::Kind;
      const int kind = bonus.tmpl->type;
      const bool refillsBoth = kind == REFILL || kind == HIDDEN_REFILL;
      if (refillsBoth || kind == HEALING || kind == OTHER_HEALING) hp += bonus.param;
      if (refillsBoth) mp += bonus.param;
      // Takes 3 percent of the maximum, 30 of 1000, but leaves at least 1, so poison alone doesn't
      // kill.
      if (kind == POISON) hp = std::max<int64_t>(1, hp - maxHp * 3 / 100);
    }
  }
  if (shared().longPulse.isOn) {
    // A negative rate counts as 0 and takes nothing away.
    hp += std::max(0, hpRegen);
    mp += std::max(0, mpRegen);
  }
  // Caps once at the end, after bonuses and regeneration have been added without a limit.
  hp = std::min(hp, maxHp);
  mp = std::min(mp, maxMp);
}

// The camera looks ahead of whom it follows.
void Char::aimCamera() const {
  Camera& camera = Camera::instance();
  camera.aimAt(x, y);
  camera.targetX += direction * camera.lookAhead();
}

void Char::updateState() {
  if (!isAtRest()) idleSteps = 0;
  switch (state) {
    case CharState::Stand:
      return updateStand();
    case CharState::Run:
      return updateRun();
    case CharState::Jump:
      return updateJump();
    case CharState::Fall:
      return updateFall();
    case CharState::Dying:
      return updateDying();
    case CharState::RemoteStand:
      return updateRemoteStand();
    case CharState::Leap:
      return updateLeap();
    case CharState::Fly:
      return updateFly();
    case CharState::Glide:
      return updateGlide();
    case CharState::Dead:
      return breathe();
  }
}

void Char::updateAfterState() {
  if (hurtTicks > 0) {
    --hurtTicks;
    // Overrides the frame that updateState has just chosen, so this has to run after it.
    frame = 23;
  }
  if (state != CharState::Fly) bobOffset = 0;
  if (recharging) updateRecharge();
  if (risingOut) updateRisingOut();
  updateMount();
  updateBodyEffects();
  if (look().head == EyeGlow::HEAD) eyeGlow.update();
  // Starts over at 0 after 10000, and at once when the head is not an animated one.
  headAnimTick = isAnimatedHead(look().head) && headAnimTick < 10000 ? headAnimTick + 1 : 0;
}

// Overrides the state and speed in every step until y is no greater than the map's height less
// 240: on a map 1000 high the rise ends at 760.
void Char::updateRisingOut() {
  state = CharState::Jump;
  vy = -8;
  if (y > TileMap::instance().pixelHeight - 240) return;
  risingOut = false;
  state = CharState::Stand;
}
