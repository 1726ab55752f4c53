/*
 * Picks the targets of the slaughter from the mobs and characters of the map. Mobs pass two
 * checks: whether they can be struck now, and whether the player's settings want them.
 * waitingMob() skips the first check, as it looks for a place to wait and not for somebody to
 * strike.
 */
#include "play/mod/targets.h"

#include <algorithm>

#include "automation/item_use.h"
#include "automation/mod_settings.h"
#include "play/mod/strikes.h"
#include "world/char/own_char.h"
#include "world/map_things.h"
#include "world/mob/mob.h"

static const ModSettings& settings() { return ModSettings::instance(); }

static bool passesMobFilters(const Mob& mob) {
  // An empty list admits every kind of mob; pets are left out even if their kind is listed.
  const auto& wanted = settings().slaughterList;
  return !mob.isPet && (wanted.empty() || std::ranges::count(wanted, mob.templateId));
}

bool isValidMobTarget(const MobPtr& mob) {
  // Comes first because it also rejects null, which the lines below would dereference.
  if (!mayStrike(mob)) return false;
  if (settings().dodgeBigMobs && mob->eliteLevel != 0 && !ItemUse::isHelperActive()) return false;
  return passesMobFilters(*mob);
}

MobPtr nearestMob() {
  MobPtr best;
  int64_t least = 0;
  for (const MobPtr& mob : MapThings::instance().mobs) {
    if (!isValidMobTarget(mob)) continue;
    // Measured to the spawn point, where strikeMob() will put the mob. The squares are 64 bits
    // wide, as a difference of 50000 already gives 2500000000, too much for an int.
    const int64_t dx = mob->spawnX - Char::getOwnChar().x, dy = mob->spawnY - Char::getOwnChar().y;
    const int64_t distance = dx * dx + dy * dy;
    if (best && distance >= least) continue;
    best = mob;
    least = distance;
  }
  return best;
}

MobPtr waitingMob() {
  constexpr int smallHp = 2999;
  for (const MobPtr& mob : MapThings::instance().mobs) {
    if (!passesMobFilters(*mob)) continue;
    const MobTemplate* const tmpl = mob->getTemplate();
    // An elite mob counts as small here if its template has at most 2999 HP. With dodging on, the
    // larger ones are passed over unless the helper is active.
    const bool isSmall = mob->eliteLevel == 0 || (tmpl && tmpl->baseHp <= smallHp);
    if (!settings().dodgeBigMobs || isSmall || ItemUse::isHelperActive()) return mob;
  }
  return nullptr;
}

CharPtr lastAttackableChar() {
  CharPtr last;
  for (const CharPtr& character : MapThings::instance().chars) {
    // Each match replaces the one before, so the last in the list wins, and null remains if nobody
    // can be attacked.
    if (Char::getOwnChar().canAttackChar(character)) last = character;
  }
  return last;
}
