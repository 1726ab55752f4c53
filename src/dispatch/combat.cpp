// Attacks and skills of the characters on the map.

#include <algorithm>
#include <string>

#include "base/clock.h"
#include "dispatch/combat.h"
#include "dispatch/dispatch_util.h"
#include "dispatch/handlers.h"
#include "graphics/text_font.h"
#include "net/requests/request_service.h"
#include "net/session/message.h"
#include "play/world_screen.h"
#include "sound/sound_cues.h"
#include "texts/text_table.h"
#include "world/char/own_char.h"
#include "world/effects/effect_instance.h"
#include "world/effects/effect_list.h"
#include "world/effects/effect_sprite.h"
#include "world/effects/float_texts.h"
#include "world/effects/screen_effects.h"
#include "world/game_tables.h"
#include "world/map_things.h"
#include "world/mob/mob.h"
#include "world/skill/skill.h"

namespace {

constexpr int NOBODY = -9999;
constexpr size_t MOST_TARGETS = 10;
constexpr int FIRST_STUN_SKILL = 42, LAST_STUN_SKILL = 48;

// The player's enemy has the focus from now on.
void focusEnemy(Char& me, const CharPtr& enemy) {
  me.focus.clear();
  me.focus.character = enemy;
  Char::shared().focusLock = true;
}

void aimAtMobs(Char& attacker, std::vector<Weak<Mob>> mobs) {
  attacker.focus.character.reset();
  attacker.focus.mob = mobs.empty() ? Weak<Mob>() : mobs.front();
  attacker.hitMobs = std::move(mobs);
}

void aimAtChars(Char& attacker, std::vector<Weak<Char>> chars) {
  attacker.focus.mob.reset();
  attacker.focus.character = chars.front();
  attacker.hitChars = std::move(chars);
}

// Everybody turns toward the first one whom they attack.
template <class Target>
void turnToFirst(Char& attacker, const std::vector<Weak<Target>>& targets) {
  const auto first = targets.empty() ? nullptr : targets.front().lock();
  if (first) attacker.turnTo(first->x);
}

std::vector<Weak<Char>> readCharIds(ByteReader& in, size_t count) {
  std::vector<Weak<Char>> chars(count);
  for (auto& character : chars) character = MapThings::instance().findAnyChar(in.readInt());
  return chars;
}

// Under attack, the automatic fight leaves for another zone, once.
void escapeToAnotherZone() {
  auto& world = WorldScreen::shared();
  if (!world.autoFightEnabled || !Char::getOwnChar().autoAttackArmed || world.zoneChangeAsked) return;
  RequestService::instance().changeZone(-1);
  world.zoneChangeAsked = true;
}

// The damage to the last target: now, or when the shot arrives.
void readPlayerHit(Message& message, const CharPtr& target) {
  ByteReader& in = message.reader();
  if (in.available() == 0 || in.readByte() != 1) return;
  const bool deferred = in.readByte() != 0;
  const int64_t damage = message.readAmount();
  const bool kills = in.readBoolean(), critical = in.readBoolean();
  if (!target) return;
  target->pendingHit = {damage, critical, kills};
  if (!deferred) target->landPendingHit();
}

void stunMob(const MobPtr& mob, int seconds) {
  if (mob) mob->stun.start(seconds);
}

void stunChar(Char& character, int seconds) {
  if (character.charge.ofSphere || character.charge.ofBeam) return;
  character.stun.start(seconds);
  if (character.isOwn) {
    ScreenEffects::instance().blind();
    character.inputLocked = true;
  } else {
    character.charge.limitMs = seconds;
  }
}

// A skill that stuns all around.
void readAreaSkill(const CharPtr& user, int skillId, ByteReader& in) {
  if (user && !user->isOwn) {
    showSkill(*user, skillId);
    if (!user->standsOnGround()) user->hoverTicks = 20;
  }
  const bool stuns = skillId >= FIRST_STUN_SKILL && skillId <= LAST_STUN_SKILL;
  for (size_t left = in.checkedCount(in.readByte(), 2); left > 0; left--) {
    const int mobIndex = in.readByte(), seconds = in.readByte();
    if (stuns) stunMob(MapThings::instance().mobAt(mobIndex), seconds);
  }
  for (size_t left = in.checkedCount(in.readByte(), 5); left > 0; left--) {
    const auto victim = MapThings::instance().findAnyChar(in.readInt());
    const int seconds = in.readByte();
    if (stuns && victim) stunChar(*victim, seconds);
  }
}

void setChargeTime(Char& character, int millis) {
  character.charge.limitMs = millis;
  character.charge.startedAt = Clock::currentTimeMillis();
}

void startRaceCharge(Char& character, int skillId, int millis) {
  if (character.isOwn) return setChargeTime(character, millis - 1000);
  if (character.race == 0) character.startCharge(Char::BombCharge);
  if (character.race == 1) character.startCharge(Char::BeamCharge);
  character.charge.animIndex = skillId;
  character.charge.sphereFlies = true;
  setChargeTime(character, millis);
}

void startBeam(Char& character, int millis) {
  if (!character.isOwn) {
    character.startCharge(Char::BeamCharge);
    SoundCues::instance().cueHit(false);
  }
  setChargeTime(character, millis);
}

void releaseCharge(const CharPtr& character, int skillId) {
  const auto* anim = GameTables::instance().skillAnimation(skillId);
  if (character && anim) character->startSkillAnimation(anim, false);
}

int readOptionalByte(ByteReader& in) { return in.available() > 0 ? in.readByte() : -1; }

void startSpecialCharge(Char& character, int skillId, ByteReader& in) {
  const int phaseKind = in.readByte(), direction = in.readByte(), duration = in.readShort();
  const bool inAir = in.readByte() != 0;
  const int imageParam = in.readByte();
  readOptionalByte(in);  // the variant, which counts at the release
  character.startSpecialCharge(skillId, inAir, phaseKind, imageParam, direction, duration,
                               readOptionalByte(in));
}

std::vector<std::shared_ptr<EffectSprite>> readSkillTargets(ByteReader& in) {
  std::vector<std::shared_ptr<EffectSprite>> targets(in.checkedCount(in.readByte(), 2));
  for (auto& target : targets) {
    target = std::make_shared<EffectSprite>();
    target->targetIsChar = in.readByte() != 0;
    target->targetId = target->targetIsChar ? in.readInt() : in.readByte();
  }
  return targets;
}

void startSpecialRelease(Char& character, int skillId, ByteReader& in) {
  auto aim = std::make_shared<EffectSprite>();
  aim->x = in.readShort();
  aim->y = in.readShort();
  const int duration = in.readShort(), argC = in.readShort(), argA = in.readByte();
  const auto targets = readSkillTargets(in);
  const int argB = readOptionalByte(in);
  character.startSpecialRelease(skillId, aim, duration, argC, argA, targets, argB, readOptionalByte(in));
}

}  // namespace

void showSkill(Char& character, int skillPaint) {
  const auto* anim = GameTables::instance().skillAnimation(skillPaint);
  if (anim) character.useSkill(anim, !character.standsOnGround());
}

void onSpecialSkill(Message& message) {
  ByteReader& in = message.reader();
  const int phase = in.readByte();
  const auto user = MapThings::instance().findAnyChar(in.readInt());
  const int skillId = in.readShort();
  if (phase == 0) return readAreaSkill(user, skillId, in);
  if (phase == 6) {
    releaseCharge(user, skillId);
    return SoundCues::instance().cueHit(false);
  }
  if (!user) return;
  switch (phase) {
    case 1:
      if (!user->isOwn) user->charging = true;
      return;
    case 3:
      user->charging = false;
      return;
    case 4:
      return startRaceCharge(*user, skillId, in.readShort());
    case 5:
      return user->resetCharge();
    case 7:
      return startBeam(*user, in.readShort());
    case 8:
      return user->isOwn ? void() : releaseCharge(user, skillId);
    case 20:
      return startSpecialCharge(*user, skillId, in);
    case 21:
      return startSpecialRelease(*user, skillId, in);
  }
}

void onPlayerAttackNMobs(Message& message) {
  ByteReader& in = message.reader();
  const auto attacker = MapThings::instance().findChar(in.readInt());
  if (!attacker) return;
  showSkill(*attacker, in.readUnsignedByte());
  std::vector<Weak<Mob>> mobs(std::min(in.available(), MOST_TARGETS));
  for (auto& mob : mobs) mob = MapThings::instance().mobAt(in.readByte());
  if (mobs.empty() || !mobs.front()) return;
  turnToFirst(*attacker, mobs);
  aimAtMobs(*attacker, std::move(mobs));
}

void onPlayerAttackNP(Message& message) {
  ByteReader& in = message.reader();
  const auto attacker = MapThings::instance().findChar(in.readInt());
  if (!attacker) return;
  showSkill(*attacker, in.readUnsignedByte());
  std::vector<Weak<Mob>> mobs(in.checkedCount(in.readByte(), 1));
  for (auto& mob : mobs) mob = MapThings::instance().mobAt(in.readByte());
  turnToFirst(*attacker, mobs);
  aimAtMobs(*attacker, std::move(mobs));

  auto chars = readCharIds(in, std::min(in.available() / 4, MOST_TARGETS));
  if (chars.empty() || !chars.front()) return;
  turnToFirst(*attacker, chars);
  aimAtChars(*attacker, std::move(chars));
}

void onPlayerAttackPlayers(Message& message) {
  ByteReader& in = message.reader();
  const int attackerId = in.readInt();
  if (attackerId == Char::getOwnChar().charId) {
    in.readByte();
    in.readByte();
    return readPlayerHit(message, MapThings::instance().findAnyChar(in.readInt()));
  }
  const auto attacker = MapThings::instance().findChar(attackerId);
  if (!attacker) return;
  if (attacker->moveTarget) {
    attacker->leaveAfterimage(10);
    attacker->x = attacker->moveTarget->x;
    attacker->y = attacker->moveTarget->y;
  }
  showSkill(*attacker, in.readUnsignedByte());
  auto targets = readCharIds(in, in.checkedCount(in.readByte(), 4));
  turnToFirst(*attacker, targets);
  if (std::ranges::find(targets, CharPtr(Char::ownCharPtr())) != targets.end()) escapeToAnotherZone();
  const CharPtr last = targets.empty() ? nullptr : targets.back().lock();
  if (!targets.empty()) aimAtChars(*attacker, std::move(targets));
  readPlayerHit(message, last);
}

void onCharHpChange(Message& message) {
  ByteReader& in = message.reader();
  const auto character = MapThings::instance().findAnyChar(in.readInt());
  if (!character) return;
  character->hp = message.readAmount();
  const int64_t damage = message.readAmount();
  if (damage != 0) character->showHurt();
  const bool critical = in.available() > 0 && in.readBoolean();
  const int effectId = readOptionalByte(in);
  if (effectId != -1) {
    auto effect = std::make_shared<EffectInstance>(effectId, character->x, character->y, 3, 1, -1);
    EffectList::instance().add(std::move(effect));
  }
  if (character->fightMode == FightMode::TRAINING) return;
  const bool isOwn = character->isOwn;
  const int hitColor = critical ? TextFont::FLY_CRIT : isOwn ? TextFont::FLY_HIT : TextFont::FLY_HIT_OTHER;
  const int missColor = isOwn ? TextFont::FLY_MISS_OWN : TextFont::FLY_MISS;
  const std::string text = damage != 0 ? "-" + std::to_string(damage) : TextTable::instance().missText;
  FloatTexts::instance().add(text, character->x, character->y - character->bodyHeight, 0, -3,
                             damage != 0 ? hitColor : missColor);
}

void onPetAttackMob(Message& message) {
  const auto owner = MapThings::instance().findAnyChar(message.readInt());
  const auto mob = MapThings::instance().mobAt(message.reader().readUnsignedByte());
  if (owner && owner->pet && mob) owner->pet->attackMob(mob);
}

// Another player is after this one.
void onCuuSatStart(Message& message) {
  const auto enemy = MapThings::instance().findChar(message.readInt());
  if (!enemy) return;
  OwnChar& me = Char::getOwnChar();
  enemy->enemyId = me.charId;
  focusEnemy(me, enemy);
  tellPlayer(enemy->name + TextTable::instance().startsKillingYou);
}

void onCuuSatTarget(Message& message) {
  OwnChar& me = Char::getOwnChar();
  me.enemyId = message.readInt();
  focusEnemy(me, MapThings::instance().findChar(me.enemyId));
}

void onClearCuuSat(Message& message) {
  const bool namesOne = message.reader().available() >= 4;
  const auto character = namesOne ? MapThings::instance().findChar(message.readInt()) : Char::ownCharPtr();
  if (character) character->enemyId = NOBODY;
}

// How long the player still has to wait for skills.
void onSkillCooldowns(Message& message) {
  ByteReader& in = message.reader();
  while (in.available() > 0) {
    const int id = in.readShort(), remaining = in.readInt();
    for (Skill* skill : Char::getOwnChar().skills) {
      if (skill->id != id || remaining >= skill->cooldown) continue;
      skill->lastUseTime = Clock::currentTimeMillis() - (int64_t{skill->cooldown} - remaining);
    }
  }
}

void onTransform(Message& message) {
  ByteReader& in = message.reader();
  const bool ends = in.readByte() == -1;
  const auto character = MapThings::instance().findAnyChar(in.readInt());
  if (ends) {
    if (!character) return;
    character->noBlink = false;
    character->transformKind = 0;
    return;
  }
  const int head = in.readShort(), body = in.readShort(), leg = in.readShort(), kind = in.readByte();
  if (!character) return;
  character->inputLocked = character->transformPose = false;
  character->transformKind = kind;
  character->noBlink = true;
  character->outfit.change({head, body, leg, -1});
}
