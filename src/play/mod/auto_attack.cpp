/*
 * Each tick passes the same guards in turn, then repeats the player's strike skill on the focused
 * mob or, failing that, on the focused character.
 */
#include "play/mod/auto_attack.h"

#include <cstdlib>

#include "base/clock.h"
#include "net/skill_kind.h"
#include "play/mod/strikes.h"
#include "ui/game_canvas.h"
#include "world/char/own_char.h"
#include "world/mob/mob.h"
#include "world/skill/skill.h"

void AutoAttack::tick() {
  constexpr int pause = 500;
  const OwnChar& own = Char::getOwnChar();
  const int64_t now = Clock::currentTimeMillis();
  if (GameCanvas::instance().waitingPicture || own.isStopped()) return;
  Skill* skill = own.currentSkill;
  if (!own.usesKind(SkillKind::STRIKE) || own.isChargeSkill()) return;
  if (!isReady(*skill) || now - lastAt_ <= pause) return;

  // Taken before a target is looked for, so a tick that finds none in reach uses up the pause,
  // too.
  lastAt_ = now;
  const auto isInReach = [&](int x) { return std::abs(x - own.x) < 2 * skill->rangeX; };
  const MobPtr mob = own.focus.mob.lock();
  const CharPtr other = own.focus.character.lock();
  if (mayStrike(mob) && isInReach(mob->x))
    strike(mob);
  else if (own.canAttackChar(other) && isInReach(other->x))
    strike(other);
}
