/*
 * Chooses the target of the own character. chooseFocus does it automatically: it respects a focus
 * that the player has locked, waits after a fight, and otherwise lets searchFocus keep what is in
 * reach or take the nearest thing. cycleFocus instead lists what is on the screen and locks the
 * next entry. Both write to the same focus, whose parts are weak pointers, so a target is locked
 * before use and may be gone. The lock and the picked mark live in shared().
 */
#include <algorithm>
#include <array>
#include <cstdlib>
#include <limits>

#include "net/map_id.h"
#include "net/npc_id.h"
#include "net/skill_kind.h"
#include "ui/game_canvas.h"
#include "ui/menu.h"
#include "world/camera.h"
#include "world/char/own_char.h"
#include "world/item/ground_item.h"
#include "world/map/tile_map.h"
#include "world/map_things.h"
#include "world/mob/mob.h"
#include "world/npc/npc_char.h"
#include "world/shots/arrow.h"
#include "world/shots/dart.h"
#include "world/skill/skill.h"
#include "world/talk/menu_question.h"

// What the own character points at: chosen by itself, or stepped through by the player.

namespace {

// Larger than any real distance, so the first wanted thing beats it and it sorts last in
// searchFocus.
constexpr int NOTHING = std::numeric_limits<int>::max();

// A part of the map, edges included.
struct Window {
  int left = 0, right = 0, top = 0, bottom = 0;
  bool holds(const MapTarget& target) const {
    const int x = target.targetX(), y = target.targetY();
    return x >= left && x <= right && y >= top && y <= bottom;
  }
};

Window around(const OwnChar& own, int dx, int dy) { return {own.x - dx, own.x + dx, own.y - dy, own.y + dy}; }

int distanceTo(const OwnChar& own, const MapTarget& target) {
  // The larger of the two axes, not the straight line: 30 aside and 50 up is 50.
  return std::max(std::abs(target.targetX() - own.x), std::abs(target.targetY() - own.y));
}

bool isHidden(const Char& character) { return character.state == CharState::Hidden || character.invisible; }

bool isHidden(const NpcChar& npc) { return npc.state == CharState::Hidden || npc.hidden; }

// The nearest of a list that is wanted; the first of equal ones. Its distance is NOTHING without one.
template <class T, class Wanted>
int findNearest(const OwnChar& own, const std::vector<std::shared_ptr<T>>& things, Weak<T>& found,
                Wanted&& wanted) {
  int best = NOTHING;
  for (const std::shared_ptr<T>& thing : things) {
    const int distance = distanceTo(own, *thing);
    // Equal distances are skipped, which keeps the earlier one. When nothing fits, found keeps its
    // old value, so a caller who doesn't want that must reset it first.
    if (distance >= best || !wanted(*thing)) continue;
    best = distance;
    found = thing;
  }
  return best;
}

// Not what somebody has picked up already, nor, in an automatic fight, what the bag has no room for.
bool canTake(const OwnChar& own, const GroundItem& item) {
  return item.state != GroundItem::Flying && (!own.goesOnStriking || own.hasRoomFor(item));
}

// Not the player's own pet, nor that of somebody whom the player may not fight.
bool isTarget(const OwnChar& own, Mob& mob) {
  const MobPtr pointer = MapTarget::pointerTo(&mob);
  return mob.isAlive() && pointer != own.pet && (!mob.isPet || own.canAttackMob(pointer));
}

Window npcWindow(const OwnChar& own, const NpcChar& npc) {
  return npc.templateId() == NpcId::ZONE_SIGN ? around(own, 20, 10) : around(own, 80, 30);
}

Window fightWindow(const OwnChar& own) {
  static constexpr std::array<int, 6> upward{-60, -60, -20, -60, -20, -60};  // by class
  const int classId = own.charClass ? own.charClass->id : -1;
  const int reach = classId >= 0 && classId < 6 ? upward[classId] : -20;
  const int rangeX = own.currentSkill ? own.currentSkill->rangeX : 0;
  const int rangeY = own.currentSkill ? own.currentSkill->rangeY : 0;
  // With a rangeX of 50, a rangeY of 40 and no class, this reaches 60 to each side, 60 up (20 +
  // 40) and 30 down. Downward it is never more than 30, however far the skill goes.
  return {own.x - rangeX - 10, own.x + rangeX + 10, own.y + reach - rangeY,
          own.y + std::min(rangeY + 20, 30)};
}

Window screenWindow() {
  const Camera& camera = Camera::instance();
  return {camera.x - Camera::BESIDE, camera.x + camera.width + Camera::BESIDE, camera.y,
          camera.y + camera.height + Camera::BELOW};
}

bool isFocusIn(const OwnChar& own, const Window& window) {
  const auto inside = [&window](const auto& focus) {
    const auto thing = focus.lock();
    return thing && window.holds(*thing);
  };
  // A dead mob doesn't count, so it can't hold the lock in chooseFocus.
  return (own.focus.mob && own.focus.mob->isAlive() && inside(own.focus.mob)) || inside(own.focus.npc) ||
         inside(own.focus.character) || inside(own.focus.item);
}

// The nearest mob in reach comes into focus. Its distance is NOTHING without one.
int findMob(OwnChar& own) {
  const Window reach = fightWindow(own);
  return findNearest(own, MapThings::instance().mobs, own.focus.mob,
                     [&](Mob& mob) { return isTarget(own, mob) && reach.holds(mob); });
}

// A focus stays while it is in reach; otherwise the nearest thing takes its place.
void searchFocus(OwnChar& own) {
  const MapThings& things = MapThings::instance();
  // Indexed by FocusKind, which is why the place of the smallest distance can be used as the kind
  // at the end.
  std::array<int, 4> distances;

  // The order of these checks is the order of precedence: a focus on an NPC is kept before one on
  // an item, then a mob, then a character. Each early return also clears the other kinds.
  if (own.focus.npc && npcWindow(own, *own.focus.npc.lock()).holds(*own.focus.npc.lock()))
    return own.keepOnlyFocus(OwnChar::NpcFocus);
  own.clearNpcFocus();
  Window itemWindow = around(own, 80, 30);
  distances[OwnChar::NpcFocus] = findNearest(own, things.npcs, own.focus.npc, [&own](const NpcChar& npc) {
    return !isHidden(npc) && npcWindow(own, npc).holds(npc);
  });

  // Without an item in focus, a new one must be within 48 each way; one already in focus is kept
  // up to 80 aside and 30 up or down.
  if (!own.focus.item)
    itemWindow = around(own, 48, 48);
  else if (itemWindow.holds(*own.focus.item.lock()))
    return own.keepOnlyFocus(OwnChar::ItemFocus);
  own.focus.item.reset();
  distances[OwnChar::ItemFocus] = findNearest(own, things.items, own.focus.item, [&](const GroundItem& item) {
    return itemWindow.holds(item) && canTake(own, item);
  });

  const Window reach = fightWindow(own);
  if (own.focus.mob && isTarget(own, *own.focus.mob.lock()) && reach.holds(*own.focus.mob.lock()))
    return own.keepOnlyFocus(OwnChar::MobFocus);
  own.focus.mob.reset();
  distances[OwnChar::MobFocus] = findMob(own);

  // While a mob is in reach, only opponents count: a friend who stands closer would take the focus from it.
  const bool isMobNear = distances[OwnChar::MobFocus] != NOTHING;
  const auto inReach = [&](const Char& other) {
    return !isHidden(other) && reach.holds(other) && (isMobNear ? own.mayFight(other) : own.canActOn(other));
  };
  if (own.focus.character && inReach(*own.focus.character.lock()))
    return own.keepOnlyFocus(OwnChar::CharFocus);
  own.focus.character.reset();
  distances[OwnChar::CharFocus] = findNearest(own, things.chars, own.focus.character, inReach);

  const auto nearest = std::min_element(distances.begin(), distances.end());
  // With a mob at 60, an NPC at 40 and an item at 48, the NPC wins, and the mob and item found on
  // the way are cleared. At equal distances the lower kind wins, so a mob comes first.
  own.keepOnlyFocus(*nearest == NOTHING ? OwnChar::NoFocus : static_cast<int>(nearest - distances.begin()));
}

}  // namespace

void OwnChar::chooseFocus() {
  if (focus.character && shared().charPicked) return;
  if (isStriking()) {
    // Set anew on each call during a strike, so the 200 calls of waiting begin when the striking
    // ends.
    focus.pause = 200;
    return;
  }
  if (focus.pause > 0) {
    --focus.pause;
    // Only a mob takes the place of a dead one: a key too many would talk to somebody or pick something up.
    const bool isDead = focus.mob && !focus.mob->isAlive();
    // findMob has already put the new mob into focus; giving up the lock lets the search treat it
    // like any other automatic choice.
    if (isDead && !isInDuel() && findMob(*this) != NOTHING) shared().focusLock = false;
    return;
  }
  Shared& all = shared();
  // Hiding ends even a locked focus; the lock itself then falls below if nothing else in focus is
  // on the screen.
  if (all.focusLock && focus.character && isHidden(*focus.character.lock())) focus.character.reset();
  if (everyNth(2) || canAttackChar(focus.character.lock())) return;
  if (all.focusLock) {
    // A locked focus is measured by the screen and not by the reach of the skill, so the player's
    // choice survives walking away a little.
    if (isFocusIn(*this, screenWindow())) return;
    all.focusLock = false;
  }
  searchFocus(*this);
  // In a duel, only characters and pets may stay in focus, whatever the search has found.
  if (!isInDuel()) return;
  if (focus.mob && !focus.mob->isPet) focus.mob.reset();
  focus.npc.reset();
  focus.item.reset();
}

void OwnChar::keepOnlyFocus(int kind) {
  shared().charPicked = false;
  // Nothing is cleared for NoFocus: searchFocus has emptied each kind by then.
  if (kind == NoFocus) return;
  if (kind != MobFocus) focus.mob.reset();
  if (kind != NpcFocus) clearNpcFocus();
  if (kind != CharFocus) focus.character.reset();
  if (kind != ItemFocus) focus.item.reset();
}

void OwnChar::clearNpcFocus() {
  if (!focus.npc) return;
  const GameCanvas& canvas = GameCanvas::instance();
  // While a menu is showing, its question is kept even though the NPC leaves the focus.
  if (!canvas.menu || !canvas.menu->showing) MenuQuestion::instance().drop();
  focus.npc.reset();
}

void OwnChar::setFocus(const MapTargetPtr& thing) {
  shared().focusLock = true;
  // Must come before the new target is set, or it would clear an NPC that was just chosen.
  clearNpcFocus();
  focus.set(thing);
}

void OwnChar::cycleFocus() {
  if (isStriking() && focus.candidates.empty()) return;
  const Camera& camera = Camera::instance();
  const MapThings& things = MapThings::instance();
  const GameCanvas& canvas = GameCanvas::instance();
  const Window window{camera.x + 10, camera.x + canvas.width - 10, camera.y + 10, camera.y + camera.height};
  focus.candidates.clear();
  size_t next = 0;  // the place after the current focus
  const auto addAll = [&](const auto& things, const auto& current, auto&& wanted) {
    for (const auto& thing : things) {
      if (!wanted(*thing)) continue;
      focus.candidates.emplace_back(thing);
      // The size already counts the thing just added, so it is the index of the one after it.
      if (current.is(thing.get())) next = focus.candidates.size();
    }
  };

  // In this part of that map no character can be reached by cycling.
  const bool charsHidden = TileMap::instance().mapId == MapId::CHAMPIONS_ARENA && y <= 264;
  addAll(things.chars, focus.character, [&](const Char& other) {
    return !isHidden(other) && window.holds(other) && other.charId != OWN_COPY && !charsHidden;
  });
  if (isInDuel()) {
    addAll(things.mobs, focus.mob, [this](Mob& mob) { return canAttackMob(MapTarget::pointerTo(&mob)); });
  } else {
    addAll(things.items, focus.item, [&](const GroundItem& item) { return window.holds(item); });
    addAll(things.mobs, focus.mob, [&](Mob& mob) { return isTarget(*this, mob) && window.holds(mob); });
    addAll(things.npcs, focus.npc, [&](const NpcChar& npc) { return !isHidden(npc) && window.holds(npc); });
  }

  // With five candidates and the last one in focus, next is 5 and wraps to 0. A focus that isn't
  // listed leaves next at 0 as well.
  if (!focus.candidates.empty())
    return setFocus(focus.candidates[next < focus.candidates.size() ? next : 0].lock());
  dropFocus();
}

void OwnChar::dropFocus() {
  clearNpcFocus();
  focus.clear();
  shared().focusLock = false;
}

bool OwnChar::canActOn(const Char& other) const {
  // Characters with a negative number qualify only as opponents or for a skill meant for others.
  return other.charId >= 0 || mayFight(other) || usesKind(SkillKind::FOR_OTHERS);
}

void OwnChar::nearestGroundItem() {
  if (focus.item) return;
  const Window reach = around(*this, 48, 48);
  // Sets no lock and leaves the other kinds of focus alone.
  findNearest(*this, MapThings::instance().items, focus.item,
              [&](const GroundItem& item) { return reach.holds(item) && canTake(*this, item); });
}
