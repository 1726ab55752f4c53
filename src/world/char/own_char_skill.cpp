/*
 * Takes a skill of the player from the key to the server. useSkill checks the aim, takes the cost
 * and lets beginSkill do what is special to the skill before Char::useSkill plays the animation;
 * fireAttack then marks the targets and reports the blow. attackSent ties these together, so that
 * one use sends at most one attack. Charged skills come in through pressChargeSkill and strike in
 * releaseCharge, and recharging pays once a second until it is switched off.
 */
#include <algorithm>

#include "base/clock.h"
#include "graphics/text_font.h"
#include "net/requests/request_service.h"
#include "net/skill_id.h"
#include "net/skill_kind.h"
#include "net/skill_phase.h"
#include "sound/sound_cues.h"
#include "texts/text_table.h"
#include "world/char/own_char.h"
#include "world/effects/effect_anim.h"
#include "world/effects/float_texts.h"
#include "world/effects/hit_effect.h"
#include "world/effects/screen_effects.h"
#include "world/game_tables.h"
#include "world/map/tile_map.h"
#include "world/mob/mob.h"
#include "world/shots/dart.h"
#include "world/skill/skill.h"
#include "world/skill/skill_animation.h"

// The player's skills: what they ask and cost, how they are charged and strike, and what the server hears of
// all that. How the body plays them is in char_skill.cpp.

namespace {

void tellServer(int phase) { RequestService::instance().skillState(phase); }

// The skill animations from 27 on that hold a pose instead; the second client plays two of them.
bool isPoseSkill(int templateId) {
  return templateId >= 27 && templateId <= (Client::current().isSecond() ? 28 : 30);
}

}  // namespace

bool OwnChar::usesKind(int skillKind) const { return currentSkill && currentSkill->tmpl->kind == skillKind; }

bool OwnChar::isChargeSkill() const {
  if (!currentSkill) return false;
  const int id = currentSkill->tmpl->templateId;
  return id == SkillId::SPHERE || id == SkillId::BEAM;
}

void OwnChar::useSkill(const SkillAnimation* anim, bool inAir) {
  // Opens the way for one attack message, which fireAttack sends for this use.
  attackSent = false;
  if (isStopped() || (currentSkill && !takeAim())) return;
  // Stands before the payment, so a use refused here costs nothing.
  if (skillFlight || TileMap::instance().isNoCombatMap()) return;
  // The order matters: beginSkill may already tell the server, so it runs only after paySkill has
  // agreed. When it returns false, the cost is taken but no animation follows.
  if (!currentSkill || (paySkill() && beginSkill())) Char::useSkill(anim, inAir);
}

// Whether the skill can be used on what is in focus. Without a living target a charge ends.
bool OwnChar::takeAim() {
  const int templateId = currentSkill->tmpl->templateId;
  // With a maxHp of 1000 it is refused at 100 HP and allowed from 101.
  if (templateId == SkillId::LAST_STAND && hp <= maxHp / 10) return false;
  const MobPtr mob = focus.mob.lock();
  const CharPtr other = focus.character.lock();
  // This ends only the charge; the skill itself is not refused for lack of a target here.
  if ((!mob && !other) || (mob && !mob->isAlive()) || (other && other->isDown())) charge.end();
  const bool somebodyIsTied = isTied || (other && other->isTied) || (mob && mob->isTied);
  // CHAINS is refused when the user or either target is already tied.
  return templateId != SkillId::CHAINS || !somebodyIsTied;
}

// Takes the cost; false when the skill still cools down or lacks its target.
bool OwnChar::paySkill() {
  if (usesKind(SkillKind::FOR_OTHERS) && !focus.character) return false;
  if (currentSkill->isCooling()) {
    currentSkill->triedWhileCooling = true;
    return false;
  }
  takeSkillCost();
  return true;
}

void OwnChar::takeSkillCost() {
  currentSkill->lastUseTime = Clock::currentTimeMillis();
  const bool takesAll = currentSkill->tmpl->subType == SkillCost::ALL;
  // A skill that takes all leaves 1 MP; the others pay a cost worked out from maxMp.
  loseMp(takesAll ? mp - 1 : currentSkill->cost(maxMp));
  --stamina;
}

void OwnChar::loseMp(int64_t amount) {
  // A cost above what is left ends at 0, never below.
  mp = std::max<int64_t>(mp - amount, 0);
  shownMp.noteLoss();
}

// Skills that the server plays, that hold a pose or that go on by themselves. False without an animation.
bool OwnChar::beginSkill() {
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
      // The skill is a switch: a second use ends the recharge, and the server hears which of the
      // two it was.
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
        goesOnStriking = false;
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

void OwnChar::startPose() {
  // A released charge is not interrupted by a pose.
  if (charge.isReleased) return;
  SoundCues::instance().cueGong();
  tellServer(SkillPhase::POSE);
  poseTicks = 0;
  transformPose = true;
}

void OwnChar::useCurrentSkillNow() {
  goesOnStriking = false;
  if (currentSkill) useSkill(GameTables::instance().skillAnimation(currentSkill->id), !standsOnGround());
}

void OwnChar::lowerWeapon() {
  goesOnStriking = false;
  autoAttackArmed = false;
}

void OwnChar::sendPointSkill(int templateId) const {
  // Stays at -1, -1 without a target. A character is looked at after the mob, so its place wins
  // when both are in focus.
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

// A mob counts as it is, while a character must also be open to attack.
bool OwnChar::hasAttackTarget() const { return focus.mob || canAttackChar(focus.character.lock()); }

// Some skills are for the dead.
bool OwnChar::isTargetLost() const {
  const CharPtr other = focus.character.lock();
  const bool isDead = other && other->state == CharState::Dead;
  return Char::isTargetLost() || (isDead && !usesKind(SkillKind::FOR_OTHERS));
}

bool OwnChar::strikesAtEnd() const {
  if (focus.mob) return true;
  const CharPtr other = focus.character.lock();
  // Against a character, nothing strikes here while an arrow or a skill flight is under way; a mob
  // has been accepted above regardless.
  return other && (canAttackChar(other) || usesKind(SkillKind::FOR_OTHERS)) && !arrow && !skillFlight;
}

void OwnChar::fireAttack() {
  const SkillAnimation* const skill = strikingSkill();
  if (!skill || isStopped()) return;
  MobPtr mob = focus.mob.lock();
  CharPtr other = focus.character.lock();
  // Only one target is struck: a skill for others keeps the character, any other skill keeps the
  // mob.
  if (mob && other) usesKind(SkillKind::FOR_OTHERS) ? mob.reset() : other.reset();

  const bool strikesAtOnce = usesKind(SkillKind::AT_ONCE);
  const EffectAnim* const hit = GameTables::instance().effect(skill->hitEffect);
  hitMarks.clear();
  // For a skill that works at once, the mark shows the effect without being tied to the mob.
  if (mob) hitMarks.push_back({0, strikesAtOnce ? nullptr : mob, hit});
  if (other) hitMarks.push_back({0, other, hit});
  if (hitMarks.empty()) goesOnStriking = false;  // it would go on with somebody else
  // The marks above are renewed on each call, but the message goes out once per use, and not from
  // here for skills that work at once.
  if (strikesAtOnce || attackSent) return;
  std::vector<MobId> mobs;
  std::vector<int> chars;
  if (mob) mobs.push_back(mob->id());
  if (other) chars.push_back(other->charId);
  // The last number tells the kind of target: 1 for a mob, 2 for a character, 0 for a blow at
  // nothing, which is sent with empty lists.
  RequestService::instance().attack(mobs, chars, direction, mob ? 1 : other ? 2 : 0);
  attackSent = true;
}

void OwnChar::throwDart(const SkillAnimFrame& now) {
  Char::throwDart(now);
  // Checked after the base call, so that a flight begun by this throw gets its sound too.
  if (!skillFlight || !currentSkill) return;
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

// --- charges

void OwnChar::pressChargeSkill() {
  if (stun.isOn || boardingTransport) {
    goesOnStriking = false;
    return;
  }
  if (!currentSkill) return;
  if (currentSkill->isCooling())
    currentSkill->triedWhileCooling = true;
  else if (currentSkill->tmpl->templateId == SkillId::SPHERE)
    startCharge(Charge::SPHERE);
  else if (currentSkill->tmpl->templateId == SkillId::BEAM)
    startCharge(Charge::BEAM);
}

void OwnChar::startCharge(Charge::Kind kind) {
  goesOnStriking = false;
  // Pressing again during the same charge changes nothing, so the server hears of it only once.
  if (charge.isReleased || charge.kind == kind) return;
  Char::startCharge(kind);
  if (currentSkill) charge.animIndex = currentSkill->id;
  // For the explosion, beginSkill has already sent HEAT.
  if (kind != Charge::EXPLOSION) tellServer(SkillPhase::CHARGE);
}

void OwnChar::releaseCharge() {
  if (charge.kind == Charge::EXPLOSION) {
    // Only the explosion is released as such; the other charges end in an ordinary strike with the
    // current skill's animation.
    tellServer(SkillPhase::RELEASE);
    return Char::releaseCharge();
  }
  goesOnStriking = false;
  strikeWith(currentSkill ? GameTables::instance().skillAnimation(currentSkill->id) : nullptr);
}

// The skill that restores HP and KI pays once a second.
void OwnChar::updateRecharge() {
  Char::updateRecharge();
  if (!currentSkill || !recharge.take()) return;
  // The skill's damage serves as a percentage here: 5 with a maxHp of 5000 restores 250 HP each
  // time.
  const int64_t gainedHp = maxHp * currentSkill->damage / 100, gainedMp = maxMp * currentSkill->damage / 100;
  hp += gainedHp;
  mp += gainedMp;
  const auto show = [this](int64_t gained, const std::string& what, int color) {
    FloatTexts::instance().add("+" + std::to_string(gained) + " " + what, x, y - bodyHeight - 20, 0, -2,
                               color);
  };
  // The text appears only if the value is still below its maximum after the gain.
  if (hp < maxHp) show(gainedHp, TextTable::instance().hpWord, TextFont::FLY_HP);
  if (mp < maxMp) show(gainedMp, TextTable::instance().kiWord, TextFont::FLY_MP);
  tellServer(SkillPhase::RECHARGE_PAYS);
}

void OwnChar::endRecharge() {
  // Keeps the server from being told of an end when no recharge is running.
  if (!recharging) return;
  Char::endRecharge();
  tellServer(SkillPhase::RECHARGE_ENDS);
}
