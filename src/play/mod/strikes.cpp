/*
 * Decides what an automatic fighter may strike and with which skill, and sends the blow itself.
 * chooseSkill() goes through the touch skills, drops those that aren't ready or of no use alone,
 * and keeps the one with the longest cooldown, apart from given exceptions. strike() does not
 * check any of this again, so callers need the target and the skill settled before they call it.
 */
#include "play/mod/strikes.h"

#include <algorithm>

#include "base/clock.h"
#include "net/requests/request_service.h"
#include "net/skill_id.h"
#include "net/task_id.h"
#include "world/char/own_char.h"
#include "world/mob/mob.h"
#include "world/skill/skill.h"
#include "world/skill/skill_bar.h"
#include "world/tasks/task.h"

namespace {

// It needs nobody, and restores only who lacks KI.
bool isUseful(const Skill& skill) {
  const OwnChar& own = Char::getOwnChar();
  const bool restores = skill.tmpl->templateId == SkillId::RECHARGE;
  // With a maximum of 1000 KI, recharging is useful at 499 but not at 500.
  const bool isNeeded = !restores || own.mp < own.maxMp / 2;  // beans restore HP
  return isNeeded && !skill.needsPlayer() && isReady(skill);
}

}  // namespace

bool mayStrike(const MobPtr& mob) {
  return mob && mob->isAlive() && mob->hp > 0 && Char::getOwnChar().canAttackMob(mob);
}

bool isReady(const Skill& skill) {
  constexpr int margin = 25;  // ms; the server's clock may be behind
  const OwnChar& own = Char::getOwnChar();
  // Before the task SKILLS is reached, only the skill that is already current counts as ready.
  const bool isChosen = &skill == own.currentSkill || own.currentTaskId() >= TaskId::SKILLS;
  // The comparison is strict: a cooldown of 500 ms is over after 526 ms.
  const bool hasRested = Clock::currentTimeMillis() - skill.lastUseTime > skill.cooldown + margin;
  return isChosen && hasRested && own.mp >= skill.neededMp(own.maxMp);
}

Skill* chooseSkill(std::initializer_list<std::pair<int, int>> betterOnes) {
  Skill* best = nullptr;
  const auto isBetter = [&](const Skill& skill) {
    // Between equal cooldowns the earlier skill of the bar stays, unless the pair is listed in
    // betterOnes.
    if (!best || skill.cooldown > best->cooldown) return true;
    return std::ranges::count(betterOnes, std::pair(skill.tmpl->templateId, best->tmpl->templateId)) > 0;
  };
  for (Skill* skill : SkillBar::instance().touchSkills) {
    if (skill && isUseful(*skill) && isBetter(*skill)) best = skill;
  }
  // Null when no skill passes, which callers have to check.
  return best;
}

void endRechargeWhenFull() {
  OwnChar& own = Char::getOwnChar();
  if (own.mp >= own.maxMp) own.endRecharge();
}

void strike(const MobPtr& mob) {
  OwnChar& own = Char::getOwnChar();
  // Mob ids go in the first list, character ids in the second; the other one stays empty.
  RequestService::instance().attack({mob->id()}, {}, own.direction, 1);
  own.takeSkillCost();
}

void strike(const CharPtr& other) {
  OwnChar& own = Char::getOwnChar();
  RequestService::instance().attack({}, {other->charId}, own.direction, 2);
  own.takeSkillCost();
}
