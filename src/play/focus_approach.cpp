/*
 * Carries out an action on whatever is in focus, from the place where the player stands.
 * actOnFocus() sorts out the states in which nothing may happen, then hands over to the method for
 * a mob, an NPC or another player, or picks up an item. These measure the distance between the
 * feet: out of reach they call approach(), which walks and leaves a pending command that fires
 * again, so the same checks run anew on arrival. Within reach the character turns, makes room if
 * needed and strikes, or talks.
 */
#include <cstdlib>

#include "base/game_util.h"
#include "graphics/canvas.h"
#include "net/mob_move.h"
#include "net/npc_id.h"
#include "net/request_command.h"
#include "net/requests/open_orders.h"
#include "net/requests/request_service.h"
#include "net/skill_id.h"
#include "net/skill_kind.h"
#include "net/task_id.h"
#include "play/info_ticker.h"
#include "play/world_screen.h"
#include "texts/text_table.h"
#include "ui/chat_text_field.h"
#include "ui/command.h"
#include "ui/game_canvas.h"
#include "world/camera.h"
#include "world/char/own_char.h"
#include "world/item/ground_item.h"
#include "world/map/tile_map.h"
#include "world/mob/big_mob.h"
#include "world/mob/mob.h"
#include "world/npc/npc_char.h"
#include "world/skill/skill.h"
#include "world/talk/npc_talk.h"
#include "world/talk/server_text.h"
#include "world/tasks/task.h"

namespace {

struct Distance {
  int x, y;
};

// Between the feet: targetY() is higher for some, where shots hit them.
Distance distanceTo(const auto& target) {
  const OwnChar& own = Char::getOwnChar();
  return {std::abs(own.x - target.x), std::abs(own.y - target.y)};
}

// Each axis is tested by itself, so the reach is a box and not a circle: ranges of 100 and 40
// reach a target 90 away and 40 higher, but not one 10 away and 41 higher.
bool isInReach(const Skill& skill, const Distance& distance) {
  return skill.rangeX >= distance.x && skill.rangeY >= distance.y;
}

bool hasGround(int x, int y) { return TileMap::instance().tileTypeAtPixelHas(x, y, Standable); }

// Beside a target at `targetX`, seen from where the character stands.
int besideTarget(int targetX, int distance) {
  // Keeps the character on its side: from x 300 a target at 200 with distance 20 gives 220, from x
  // 100 it gives 180. At equal x the spot is on the left.
  return targetX < Char::getOwnChar().x ? targetX + distance : targetX - distance;
}

void approachToTalk(int targetX, int y) {
  FocusActions::approach(besideTarget(targetX, 20 + GameUtil::randomBelow(20)), y);
}

// Whoever stands too close to strike goes some steps away, if there is ground to stand on.
void stepBack(int targetX, int distanceX, int gap, int extraGap) {
  OwnChar& own = Char::getOwnChar();
  constexpr int belowFeet = 3;
  const int spot = besideTarget(targetX, gap);
  // In the air the ground doesn't matter. Whoever stands on ground stays put if the new spot has
  // none at the same height, or the step would lead over an edge.
  const bool isStandable = !hasGround(own.x, own.y + belowFeet) || hasGround(spot, own.y + belowFeet);
  if (distanceX <= gap && isStandable) {
    own.x = besideTarget(targetX, gap + extraGap);
    own.turnTo(targetX);
    own.reportPlace();
  }
  GameCanvas::instance().clearKeys();
}

// What counts as long range is 100 against mobs and 60 against players: with a range of 80 one
// keeps 20 from a mob but 60 from a player. A long-range skill used from 19 or less also leaves an
// afterimage, so this is more than a lookup.
int gapFor(const Skill& skill, int longRange, int distanceX) {
  constexpr int near = 20, far = 60, jumpTicks = 10;
  if (skill.rangeX <= longRange) return near;
  OwnChar& own = Char::getOwnChar();
  if (distanceX <= 19) own.leaveAfterimage(jumpTicks);
  return far;
}

bool isUpgraded(const Skill* skill) { return skill && (skill->tmpl->maxLevel < 1 || skill->level != 0); }

bool hasEnergyFor(const Skill& skill) {
  const OwnChar& own = Char::getOwnChar();
  return own.mp >= skill.cost(own.maxMp);
}

// Two of the bosses are so broad that one stands further away from them.
bool isBroad(const MobPtr& mob) {
  return mob->isBoss() && (mob->templateId == Mob::EFFECT_BOSS || mob->templateId == Mob::PROJECTILE_BOSS);
}

// Whoever has just answered somebody waits for what comes of it, or another menu would lie over that.
bool hasJustAnswered() {
  using enum RequestCommand;
  constexpr RequestCommand answers[] = {NPC_SAY_OPTIONS, NPC_MENU, SERVER_MENU, INPUT_PROMPT};
  const auto isOpen = [](RequestCommand answer) { return OpenOrders::instance().isOpen(answer); };
  return std::ranges::any_of(answers, isOpen);
}

}  // namespace

void FocusActions::approach(int x, int y) {
  OwnChar& own = Char::getOwnChar();
  own.moveTo(x, y);
  // The focus is looked up when the command runs, not now, so a focus changed on the way is what
  // gets acted on. Passing true keeps a gate at the end of the walk from being entered instead.
  own.pendingCommand = [] {
    WorldScreen::instance().focusActions.fire(true);
    GameCanvas::instance().clearKeys();
  };
  GameCanvas::instance().clearKeys();
}

bool FocusActions::stopUnderCeiling(const MapTargetPtr& target) {
  if (!target) return false;
  OwnChar& own = Char::getOwnChar();
  // Looks up the character's own column in steps of 5: from y 300 to a target at 288 it tests 295,
  // 290 and 285. For a target level with the feet or lower nothing is tested.
  for (int y = own.y; target->targetY() < y;) {
    y -= 5;
    if (!TileMap::instance().tileTypeAtPixelHas(own.x, y, Ceiling)) continue;
    own.goesOnStriking = false;
    own.dropMoveTarget();
    return true;
  }
  return false;
}

bool FocusActions::checkSkill() {
  const Skill* skill = Char::getOwnChar().currentSkill;
  const TextTable& texts = TextTable::instance();
  // Energy comes first, so a skill that lacks both is reported as lacking energy. No skill at all
  // gets the same dialog as one without a level.
  if (skill && !hasEnergyFor(*skill)) {
    InfoTicker::info().addInfo(texts.notEnoughKi);
    Char::getOwnChar().goesOnStriking = false;
    return false;
  }
  if (!isUpgraded(skill)) GameCanvas::instance().startOKDlg(texts.skillNotLevelled);
  return isUpgraded(skill);
}

bool FocusActions::canUseSkill() {
  const Skill* skill = Char::getOwnChar().currentSkill;
  return isUpgraded(skill) && hasEnergyFor(*skill);
}

void FocusActions::actOnFocus() {
  OwnChar& own = Char::getOwnChar();
  const CharPtr character = own.focus.character.lock();
  const MobPtr mob = own.focus.mob.lock();
  const NpcPtr npc = own.focus.npc.lock();
  const GroundItemPtr item = own.focus.item.lock();
  if (stopUnderCeiling(character) || stopUnderCeiling(mob) || stopUnderCeiling(npc)) return;
  if (OpenOrders::instance().isBlocking() || own.isMovedByOthers() || own.isDoomed()) return;

  const Skill* skill = own.currentSkill;
  const bool picksUp = skill && skill->tmpl->templateId == SkillId::FLASH;
  if (picksUp && item) return pickUp();
  // Such skills need no focus, so this stands before the branches for mobs and players. An NPC in
  // focus is still talked to.
  if (own.usesKind(SkillKind::FOR_OTHERS) && !npc && !picksUp) {
    if (checkSkill()) strike();
    return;
  }
  if (own.skillPlay.anim) return;
  if (mob) return actOnMob(mob);
  if (npc) return talkTo(*npc);
  if (character) return actOnChar(character);
  if (item) pickUp();
}

void FocusActions::actOnMob(const MobPtr& mob) {
  OwnChar& own = Char::getOwnChar();
  own.autoAttackArmed = true;
  if (mob->isBoss() && mob->state == MobState::Settle) {
    own.focus.mob.reset();
    own.dropMoveTarget();
    return;
  }
  const Skill* skill = own.currentSkill;
  if (!own.canAttackMob(mob) || WorldScreen::instance().captcha.isShown() || !skill ||
      own.usesKind(SkillKind::AT_ONCE))
    return;

  // Aimed skills have no range here: the server decides whom they reach.
  if (own.usesKind(SkillKind::AIMED)) {
    own.turnTo(mob->x);
    return useSkill(own.currentSkill);
  }
  if (!mob->isAlive() || !Camera::instance().showsColumn(mob->x, Camera::BESIDE) || !checkSkill()) return;

  own.turnTo(mob->x);
  own.vx = 0;
  const Distance distance = distanceTo(*mob);
  if (!isInReach(*skill, distance)) {
    const int margin = isBroad(mob) ? 50 : 20;
    // In reach sideways but not in height, it walks right to the mob's column; otherwise it stops
    // a margin inside the range. With range 120 and margin 20, coming from x 200 to a mob at 500,
    // that is 400.
    approach(skill->rangeX >= distance.x ? mob->x : besideTarget(mob->x, skill->rangeX - margin), mob->y);
    return;
  }
  if (skill->tmpl->templateId == SkillId::WIND_STEP) return strike();

  const MobTemplate* tmpl = mob->getTemplate();
  // A flier that is mostly above or below, such as 10 aside and 40 up, is met at its own height
  // first; the repeated action then measures again from there.
  if (distance.y > distance.x && distance.y > 30 && tmpl && tmpl->moveKind == MobMove::FLIES) {
    return approach(own.x + own.direction, mob->y);
  }
  stepBack(mob->x, distance.x, gapFor(*skill, 100, distance.x), isBroad(mob) ? 30 : 0);
  strike();
}

void FocusActions::talkTo(NpcChar& npc) {
  constexpr int highestDifference = 40, talkDistance = 60, pause = 50;
  if (npc.hidden) return;
  OwnChar& own = Char::getOwnChar();
  own.turnTo(npc.x);
  npc.turnTo(own.x);
  if (distanceTo(npc).y > highestDifference) own.y = npc.y - highestDifference;
  if (distanceTo(npc).x >= talkDistance) {
    approachToTalk(npc.x, own.y);
    return;
  }
  GameCanvas::instance().clearKeys();
  // In the first task the house and the tree have nothing to say yet.
  const Task* task = own.task.get();
  const bool isTooEarly = task && task->taskId == TaskId::FIRST_LESSON &&
                          ((task->step <= 3 && npc.templateId() == NpcId::BEAN_TREE) ||
                           (task->step <= 2 && npc.templateId() == NpcId::CHEST));
  if (talkPause_ > 0 || isTooEarly || hasJustAnswered()) return;
  talkPause_ = pause;
  // The height may have been changed above, so the place is reported before the request.
  own.reportPlace();
  RequestService::instance().talkToNpc(npc.templateId());
}

void FocusActions::actOnChar(const CharPtr& character) {
  if (WorldScreen::instance().captcha.isShown()) return;
  OwnChar& own = Char::getOwnChar();
  if (!own.canActOn(*character)) {
    own.goesOnStriking = false;
    return own.dropFocus();  // the next press is for whom it finds then
  }
  own.turnTo(character->x);
  const Distance distance = distanceTo(*character);
  const Skill* skill = own.currentSkill;
  // Someone who can be neither attacked nor helped gets the menu when near, up to 59 aside and 39
  // in height. approachToTalk() aims for a spot 20 to 39 beside them, so firing again on arrival
  // can open it.
  if (!own.canAttackChar(character) && !own.usesKind(SkillKind::FOR_OTHERS)) {
    if (distance.x <= 59 && distance.y <= 39) {
      WorldScreen::instance().buildPlayerMenu();
    } else {
      approachToTalk(character->x, character->y);
    }
    return;
  }
  if (!skill || !checkSkill()) return;
  own.vx = 0;
  if (!isInReach(*skill, distance)) {
    const bool isUnderOrOver = skill->rangeX >= distance.x;
    approach(isUnderOrOver ? character->x : besideTarget(character->x, skill->rangeX - 20), character->y);
    return;
  }
  if (skill->tmpl->templateId == SkillId::WIND_STEP) return strike();
  stepBack(character->x, distance.x, gapFor(*skill, 60, distance.x), 0);
  strike();
}
