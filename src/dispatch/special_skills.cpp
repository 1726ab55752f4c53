// Skills that are charged, released or stun all around.

#include <memory>
#include <vector>

#include "base/clock.h"
#include "dispatch/combat.h"
#include "dispatch/handlers.h"
#include "net/race.h"
#include "net/session/message.h"
#include "net/skill_phase.h"
#include "sound/sound_cues.h"
#include "world/char/char.h"
#include "world/effects/effect_sprite.h"
#include "world/effects/screen_effects.h"
#include "world/game_tables.h"
#include "world/map_things.h"
#include "world/mob/mob.h"

namespace {

constexpr int FIRST_STUN_SKILL = 42, LAST_STUN_SKILL = 48;

void stunMob(const MobPtr& mob, int seconds) {
  if (mob) mob->stun.start(seconds);
}

void stunChar(Char& character, int seconds) {
  // A character whose charge is growing, or who is down, isn't stunned at all.
  if (character.charge.isGrowing() || character.isDown()) return;
  character.stun.start(seconds);
  if (character.isOwn) ScreenEffects::instance().blind();
}

// A skill that stuns all around.
void readAreaSkill(const CharPtr& user, int skillId, ByteReader& in) {
  // The player's own attack isn't shown from this message. The user may also be null, and the
  // victims below are still dealt with.
  if (user && !user->isOwn) {
    showAttack(*user, skillId);
    if (!user->standsOnGround()) user->hoverTicks = 20;
  }
  // Both ends count, so 42 and 48 stun. For other skills the two lists are read through without
  // effect.
  const bool stuns = skillId >= FIRST_STUN_SKILL && skillId <= LAST_STUN_SKILL;
  for (size_t left = in.checkedCount(in.readByte(), 2); left > 0; left--) {
    const int mobIndex = in.readByte(), seconds = in.readByte();
    if (stuns) stunMob(MapThings::instance().mobAt(mobIndex), seconds);
  }
  // An entry has 5 bytes, 4 for the character's id and 1 for the seconds; mobs above need just 2.
  for (size_t left = in.checkedCount(in.readByte(), 5); left > 0; left--) {
    const auto victim = MapThings::instance().findAnyChar(in.readInt());
    const int seconds = in.readByte();
    if (stuns && victim) stunChar(*victim, seconds);
  }
}

// The limit counts from this moment, not from when the server sent the message.
void setChargeTime(Char& character, int millis) {
  character.charge.limitMs = millis;
  character.charge.startedAt = Clock::currentTimeMillis();
}

void startRaceCharge(Char& character, int millis) {
  // The player's own limit is a second shorter: 3000 gives 2000. For him just the time is set
  // here, without starting a charge.
  if (character.isOwn) return setChargeTime(character, millis - 1000);
  if (character.race == Race::TRAVELLER) character.startCharge(Charge::SPHERE);
  if (character.race == Race::MARSH) character.startCharge(Charge::BEAM);
  // Applies to every race, also one that gets neither sphere nor beam.
  setChargeTime(character, millis);
}

// Another one's waits for the server's word. When none comes, it goes off by itself.
void startExplosion(Char& character, int skillId, int millis) {
  constexpr int longestDelay = 2000;
  // The player's own keeps the exact time. With 2000 in the message, his limit is 2000 and that of
  // others 4000.
  if (character.isOwn) return setChargeTime(character, millis);
  character.startCharge(Charge::EXPLOSION);
  character.charge.animIndex = skillId;
  SoundCues::instance().cueHit(false);
  setChargeTime(character, millis + longestDelay);
}

void showPose(const CharPtr& character, int skillId) {
  // The check is needed because onSpecialSkill calls this for POSE before it has made sure that
  // there is a user.
  if (character) character->startSkillAnimation(GameTables::instance().skillAnimation(skillId), false);
}

// Needs a character that isn't null; onSpecialSkill has returned by then if there is none. A
// waiting explosion is let go, anything else just gets the pose.
void showRelease(const CharPtr& character, int skillId) {
  if (character->charge.kind == Charge::EXPLOSION) return character->releaseCharge();
  showPose(character, skillId);
}

// For fields at the end that may be left out; -1 stands for a missing one.
int readOptionalByte(ByteReader& in) { return in.available() > 0 ? in.readByte() : -1; }

void readSpecialCharge(Char& character, int skillId, ByteReader& in) {
  const int phaseKind = in.readByte(), direction = in.readByte(), duration = in.readShort();
  const bool inAir = in.readByte() != 0;
  const int imageParam = in.readByte();
  // Has to be consumed, or it would be taken for the last argument below. If only one byte is
  // left, it goes here and that argument becomes -1.
  readOptionalByte(in);  // the variant, which counts at the release
  character.startSpecialCharge(skillId, inAir, phaseKind, imageParam, direction, duration,
                               readOptionalByte(in));
}

std::vector<std::shared_ptr<EffectSprite>> readSkillTargets(ByteReader& in) {
  std::vector<std::shared_ptr<EffectSprite>> targets(in.checkedCount(in.readByte(), 2));
  for (auto& target : targets) {
    target = std::make_shared<EffectSprite>();
    target->targetIsChar = in.readByte() != 0;
    // The flag decides the width: a character's id has 4 bytes, a mob's index 1. The smallest
    // entry is therefore 2 bytes, as checked above.
    target->targetId = target->targetIsChar ? in.readInt() : in.readByte();
  }
  return targets;
}

void readSpecialRelease(Char& character, int skillId, ByteReader& in) {
  auto aim = std::make_shared<EffectSprite>();
  aim->x = in.readShort();
  aim->y = in.readShort();
  const int duration = in.readShort(), argC = in.readShort(), argA = in.readByte();
  const auto targets = readSkillTargets(in);
  // Read before the call, so that of the two optional bytes the first surely ends up here; the
  // call itself then contains a single read.
  const int argB = readOptionalByte(in);
  character.startSpecialRelease(skillId, aim, duration, argC, argA, targets, argB, readOptionalByte(in));
}

}  // namespace

void onSpecialSkill(Message& message) {
  ByteReader& in = message.reader();
  const int phase = in.readByte();
  const auto user = MapThings::instance().findAnyChar(in.readInt());
  const int skillId = in.readShort();
  // Comes before the check for a user, because the victims have to be stunned even if whoever used
  // the skill isn't found. The same early place lets a POSE sound without one.
  if (phase == SkillPhase::FLASH) return readAreaSkill(user, skillId, in);
  if (phase == SkillPhase::POSE) {
    showPose(user, skillId);
    return SoundCues::instance().cueHit(false);
  }
  if (!user) return;
  switch (phase) {
    case SkillPhase::RECHARGE:
      // Set for others only, while the end of recharging clears the mark for the own character,
      // too.
      if (!user->isOwn) user->recharging = true;
      return;
    case SkillPhase::RECHARGE_ENDS:
      user->recharging = false;
      return;
    case SkillPhase::CHARGE:
      return startRaceCharge(*user, in.readShort());
    case SkillPhase::CHARGE_ENDS:
      return user->charge.end();
    case SkillPhase::HEAT:
      return startExplosion(*user, skillId, in.readShort());
    case SkillPhase::RELEASE:
      // Nothing happens for the player's own release. void() is there to give both branches the
      // same type.
      return user->isOwn ? void() : showRelease(user, skillId);
    case SkillPhase::AIM:
      return readSpecialCharge(*user, skillId, in);
    case SkillPhase::FLY:
      return readSpecialRelease(*user, skillId, in);
  }
}
