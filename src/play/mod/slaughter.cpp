/*
 * Drives the automatic fight one small step at a time. A tick may pick up items, then it does one
 * step against a mob or a player: keep or find the target in the character's focus, choose a ready
 * skill and make it current, close the distance, strike. A step that can't go further just
 * returns, and a later tick starts again from the focus, so the wait time is the only state kept
 * here. Targets come from targets.h, the skill and the direct blow from strikes.h, and other blows
 * go through the focusActions of WorldScreen.
 */
#include "play/mod/slaughter.h"

#include <cstdlib>
#include <optional>

#include "automation/item_use.h"
#include "automation/jump.h"
#include "automation/mod_settings.h"
#include "base/clock.h"
#include "base/game_util.h"
#include "net/mob_move.h"
#include "net/skill_id.h"
#include "net/skill_kind.h"
#include "play/mod/pick_up.h"
#include "play/mod/strikes.h"
#include "play/mod/targets.h"
#include "play/world_screen.h"
#include "ui/game_canvas.h"
#include "world/char/own_char.h"
#include "world/map/tile_map.h"
#include "world/mob/mob.h"
#include "world/skill/skill.h"

namespace {

// The greatest distance for a blow: at exactly 48 the character strikes, at 49 it approaches
// first.
constexpr int STRIKE_DISTANCE = 48;

struct Point {
  int x, y;
};

const ModSettings& settings() { return ModSettings::instance(); }

int distanceTo(int x, int y) { return GameUtil::distance(x, y, Char::getOwnChar().x, Char::getOwnChar().y); }

// --- the skill

// Two strong blows replace the first one of their people, however long either rests.
Skill* chooseBlow() {
  return chooseSkill({{SkillId::LAST_STAND, SkillId::STAFF}, {SkillId::DRAGONFLIES, SkillId::WHIP}});
}

// False while the character can't change its skill.
bool select(Skill* skill) {
  // The comparison after useSkill decides: the result is true only if the skill is already the
  // current one, else the caller gives up this step and tries again later.
  const OwnChar& own = Char::getOwnChar();
  if (skill != own.currentSkill) WorldScreen::instance().focusActions.useSkill(skill);
  return skill == own.currentSkill;
}

// --- and how to get there

// The height of the ground in that column which is nearest to the character's own; -1 without any.
int groundNear(int x) {
  const TileMap& map = TileMap::instance();
  const int ownY = Char::getOwnChar().y;
  int best = -1;
  // Checks one point per tile row, from the second row down. Of two rows equally far away the
  // upper one stays, because it is met first and the comparison is strict.
  for (int y = TileMap::TILE_SIZE; y < map.pixelHeight; y += TileMap::TILE_SIZE) {
    if (!map.tileTypeAtPixelHas(x, y, Standable)) continue;
    if (best == -1 || std::abs(y - ownY) < std::abs(best - ownY)) best = y;
  }
  return best;
}

Point highestGroundBetween(int fromX, int toX) {
  // Walks from the target's column towards the start, which itself is left out. With equal columns
  // the loop doesn't run.
  const int step = toX < fromX ? TileMap::TILE_SIZE : -TileMap::TILE_SIZE;
  // A smaller y is higher, so the bottom of the map is the value that any ground found above it
  // beats. Where there is none, x stays -1 and y stays at the map's height, which walkTo() rejects
  // for a target inside the map.
  Point best{-1, TileMap::instance().pixelHeight};
  for (int x = toX; step > 0 ? x < fromX : x > fromX; x += step) {
    const int ground = groundNear(x);
    if (ground != -1 && ground < best.y) best = {x, ground};
  }
  return best;
}

// Nobody falls through a platform. Who stands on one above the target walks to its nearer end, or to the
// other end where the platform reaches the edge of the map.
std::optional<Point> endOfPlatformAbove(int x, int y) {
  constexpr int tile = TileMap::TILE_SIZE, edge = 2;
  const TileMap& map = TileMap::instance();
  const OwnChar& own = Char::getOwnChar();
  const auto isGround = [&](int column) { return map.tileTypeAtPixelHas(column * tile, own.y, Standable); };
  const int here = own.x / tile;
  // Only matters when the target is more than one tile below and there is ground at the
  // character's own height.
  if (y <= own.y + tile || !isGround(here)) return std::nullopt;
  // Both run outward to the first column that isn't ground, or to just past the margin of two
  // columns, which then means that this side has no way down.
  int left = here, right = here;
  while (left >= edge && isGround(left)) left--;
  while (right < map.width - edge && isGround(right)) right++;
  // The target lies at or beyond an end of the platform, so walking straight towards it leads off
  // the platform anyway.
  if (x / tile <= left || x / tile >= right) return std::nullopt;
  const bool hasLeft = left >= edge, hasRight = right < map.width - edge;
  if (!hasLeft && !hasRight) return std::nullopt;
  // With the character in column 10 and the free columns at 7 and 15, the way left is 3 and the
  // way right 5, so it goes left. Equal ways lead right.
  const bool goesLeft = hasLeft && (!hasRight || here - left < right - here);
  // Both points are the outer border of the free column, hence the + 1 on the right only. The y is
  // still that of the target.
  return Point{goesLeft ? left * tile : (right + 1) * tile, y};
}

void walkTo(int x, int y) {
  OwnChar& own = Char::getOwnChar();
  Point point{x, y};
  // The way off a platform comes before any hill, since a target below can't be reached while the
  // platform is underfoot.
  if (const auto end = endOfPlatformAbove(x, y)) {
    point = *end;
  } else if (settings().crossTerrain) {
    const Point hill = highestGroundBetween(own.x, x);
    const bool isWalking = own.state == CharState::Stand || own.state == CharState::Run;
    // A hill counts only if it is higher than the target. While the character stands or runs, it
    // must also be higher than the character: at y 150, with a hill at 200 and the target at 300,
    // a running character heads for the target, but in another state it heads for the hill.
    if (hill.y < y && !(isWalking && hill.y >= own.y)) point = hill;
  }
  own.moveTo(point.x, point.y);
}

// True when the character walks, which takes its time.
bool approach(int x, int y) {
  constexpr int closeBy = 19;
  const OwnChar& own = Char::getOwnChar();
  if (!settings().teleportToTarget) {
    walkTo(x, y);
    return true;
  }
  // Within 19 on both axes no jump is made. The false below means that tick() sets no pause, so
  // the next tick can go on at once.
  if (std::abs(x - own.x) > closeBy || std::abs(y - own.y) > closeBy) jumpTo(x, y);
  return false;
}

void standAt(int x, int y) {
  OwnChar& own = Char::getOwnChar();
  own.placeAt(x, y);
  own.reportPlace();
}

// Returns true in each case except after a jump by approach().
bool strikeMob(const MobPtr& mob) {
  constexpr int landEvery = 50;
  OwnChar& own = Char::getOwnChar();
  own.focus.character.reset();  // or some skills would strike that one
  Skill* const skill = chooseBlow();
  // Nothing is done while a skill is still being shown or none is ready; the next step asks again.
  if (own.isShowingSkill() || !skill) return true;
  // From here on the mob stands at its spawn point on this client, so the distance, the approach
  // and the jump use the same place by which nearestMob() has measured.
  mob->x = mob->spawnX;
  mob->y = mob->spawnY;
  // Comes before the distance check, so the character doesn't set out until the skill is current.
  if (!select(skill)) return true;
  if (distanceTo(mob->x, mob->y) > STRIKE_DISTANCE) return approach(mob->x, mob->y);

  const MobTemplate* const tmpl = mob->getTemplate();
  const bool flies = tmpl && tmpl->moveKind == MobMove::FLIES;
  if (flies && everyNth(landEvery)) jumpTo(mob->x, mob->y + 1);
  // A plain strike is sent directly by strikes.cpp, an immediate skill goes through focusActions.
  // Skills of another kind do nothing here, but the pause still follows.
  if (skill->tmpl->kind == SkillKind::STRIKE) {
    strike(mob);
  } else if (skill->tmpl->kind == SkillKind::AT_ONCE) {
    WorldScreen::instance().focusActions.act(mob);
  }
  return true;
}

}  // namespace

void AutoPlay::tick() {
  constexpr int pause = 100;
  const OwnChar& own = Char::getOwnChar();
  if (own.isDead() || own.isStopped()) return;
  // Stands before the wait check, so collecting goes on during the pause between two blows and
  // with both slaughter switches off.
  if (settings().autoPickUp) pickUp();
  const int64_t now = Clock::currentTimeMillis();
  if (now < waitsUntil_ || !(settings().slaughterMobs || settings().slaughterChars)) return;
  // Must precede the check of recharging: once KI is full, the fight can resume in this same tick.
  endRechargeWhenFull();
  // While recharging, no fight method is called and only the pause is set. If both switches were
  // on, mobs would come first. A step at 5000 that returns true allows the next one at 5100.
  if (own.recharging || (settings().slaughterMobs ? fightMob() : fightChar())) waitsUntil_ = now + pause;
}

bool AutoPlay::fightMob() {
  OwnChar& own = Char::getOwnChar();
  const MobPtr focused = own.focus.mob.lock();
  // A valid mob in focus is kept even if another one is nearer by now.
  if (focused && isValidMobTarget(focused)) return strikeMob(focused);

  const MobPtr mob = nearestMob();
  // Also clears the focus when no mob was found.
  own.focus.mob = mob;
  if (mob) {
    // Without the helper strikeMob() does the approach itself. With it, the character jumps, or is
    // put on the spawn point and strikes in the same step.
    if (!ItemUse::isHelperActive()) return strikeMob(mob);
    if (settings().teleportToTarget) return approach(mob->spawnX, mob->spawnY);
    standAt(mob->spawnX, mob->spawnY);
    return strikeMob(mob);
  }
  const MobPtr awaited = ItemUse::isHelperActive() ? nullptr : waitingMob();
  if (!awaited) return true;
  // Nothing can be struck now, so the character goes to where such a mob spawns and waits there.
  own.setFocus(awaited);
  return approach(awaited->spawnX, awaited->spawnY);
}

bool AutoPlay::fightChar() {
  OwnChar& own = Char::getOwnChar();
  CharPtr target = own.focus.character.lock();
  const bool isNew = !target || !own.canAttackChar(target);
  if (isNew) target = lastAttackableChar();
  if (!target) own.focus.character.reset();
  if (!target) return true;
  if (isNew || own.focus.mob.lock()) own.setFocus(target);  // else the blow strikes the mob in focus
  // Only a new target is gone to at once, wherever it stands. One that is kept is followed by the
  // distance check below, after the skill is chosen.
  if (isNew) {
    if (settings().teleportToTarget) return approach(target->x, target->y);
    standAt(target->x, target->y);
  }
  Skill* const skill = chooseBlow();
  if (own.isShowingSkill() || !skill || !select(skill)) return true;
  if (distanceTo(target->x, target->y) > STRIKE_DISTANCE) return approach(target->x, target->y);
  WorldScreen::instance().focusActions.act(target);
  own.goesOnStriking = false;  // or it would attack somebody else when this one has died
  return true;
}
