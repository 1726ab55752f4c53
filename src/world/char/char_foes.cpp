/*
 * Decides who may be attacked. mayFight weighs fight modes, enemies and flags between two
 * characters; OwnChar::canAttackChar adds the chosen skill and whether the other is down.
 * canAttackMob falls back on the same test for a pet, which is judged by its owner.
 */
#include <algorithm>
#include <iterator>

#include "net/map_id.h"
#include "net/skill_kind.h"
#include "net/team_flag.h"
#include "world/char/own_char.h"
#include "world/map/tile_map.h"
#include "world/map_things.h"
#include "world/mob/mob.h"
#include "world/skill/skill.h"

// Who may be attacked: in a duel, as an enemy, of another flag; and which mobs.

bool Char::isNoRevengeMap() {
  static constexpr int maps[]{1, 10, 17, MapId::home(1), 27, 32, 38, 43, MapId::CLOUD_ISLAND, 72};
  return std::find(std::begin(maps), std::end(maps), TileMap::instance().mapId) != std::end(maps);
}

bool Char::mayFight(const Char& other) const {
  const auto both = [&](int mode) { return fightMode == mode && other.fightMode == mode; };
  // One side in this mode is enough, while the modes below must be shared by both.
  if (fightMode == FightMode::EVERYBODY || other.fightMode == FightMode::EVERYBODY) return true;
  if (both(FightMode::BRAWL) || both(FightMode::DUEL) || both(FightMode::TRAINING)) return true;
  // Negative ids mean no enemy and must not match, or characters with negative ids would become
  // foes of whoever has none.
  const auto isEnemyOf = [](int enemy, int id) { return enemy >= 0 && enemy == id; };
  if (!isNoRevengeMap() && (isEnemyOf(enemyId, other.charId) || isEnemyOf(other.enemyId, charId)))
    return true;
  return isOfOtherFlag(other);
}

bool Char::isOfOtherFlag(const Char& other) const { return TeamFlag::areFoes(teamFlag, other.teamFlag); }

bool OwnChar::canAttackChar(const CharPtr& other) const {
  if (!other || !currentSkill || usesKind(SkillKind::FOR_OTHERS) || usesKind(SkillKind::AIMED)) return false;
  return mayFight(*other) && !other->isDown();
}

bool OwnChar::canAttackMob(const MobPtr& mob) const {
  if (!mob) return false;
  if (fightMode == FightMode::EVERYBODY) return true;
  // In a duel mobs that are not pets are left alone.
  if ((isInDuel() && !mob->isPet) || mob == pet) return false;
  // For a pet, mobIndex is the id of the character that owns it.
  const CharPtr owner = mob->isPet ? MapThings::instance().findChar(mob->mobIndex) : nullptr;
  // A pet whose owner is not on the map counts as an ordinary mob.
  return !owner || owner->fightMode == FightMode::EVERYBODY || canAttackChar(owner);
}
