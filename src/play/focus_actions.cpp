/*
 * Decides what the fire key, a chosen target or a skill slot makes the player's character do. Most
 * ways lead to fire, which may enter a gate, use the current skill at once or act on the focus. A
 * double press or a chosen foe sets goesOnStriking, and update then repeats fire through
 * goOnStriking until something clears it. Things in focus can vanish between calls, so their
 * references are locked and tested anew in each method.
 */
#include "play/focus_actions.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

#include "automation/mod_settings.h"
#include "base/clock.h"
#include "net/map_id.h"
#include "net/requests/request_service.h"
#include "net/skill_kind.h"
#include "net/task_id.h"
#include "panel/panel_screen.h"
#include "play/info_ticker.h"
#include "play/world_screen.h"
#include "texts/text_table.h"
#include "ui/command.h"
#include "ui/game_canvas.h"
#include "world/char/own_char.h"
#include "world/game_tables.h"
#include "world/item/ground_item.h"
#include "world/item/item.h"
#include "world/map/hint_popup.h"
#include "world/map/tile_map.h"
#include "world/map/waypoint.h"
#include "world/mob/mob.h"
#include "world/npc/npc_char.h"
#include "world/skill/skill.h"
#include "world/skill/skill_bar.h"
#include "world/talk/menu_question.h"
#include "world/tasks/task.h"

namespace {

constexpr int ASKED_ITEM = 673;  // the player is asked before it is picked up

GameCanvas& canvas() { return GameCanvas::instance(); }
// Reads and clears the key in one go, so that one press isn't handled twice.
bool take(int slot) { return std::exchange(canvas().keyPressed[slot], false); }

void selectOnServer(const Skill& skill) { Char::getOwnChar().reportSkill(skill.tmpl->templateId); }

// On these maps only fighters use skills.
bool isSkillForbidden() {
  const int mapId = TileMap::instance().mapId;
  return (mapId == MapId::GREENHOUSE || mapId == MapId::ARENA_IN_ICE) &&
         Char::getOwnChar().fightMode == FightMode::PEACE;
}

// Makes it the current one, here and at the server.
void choose(Skill* skill) {
  SkillBar::instance().selected = -1;
  selectOnServer(*skill);
  WorldScreen::instance().resetView();
  Char::getOwnChar().currentSkill = skill;
}

}  // namespace

const Waypoint* FocusActions::gateToEnter() {
  const OwnChar& own = Char::getOwnChar();
  const MobPtr mob = own.focus.mob.lock();
  const CharPtr person = own.focus.character.lock();
  // A foe in focus keeps the press for fighting, even on a gate. A dummy or a person who is down
  // doesn't count as one.
  const bool hasFoe =
      (mob && mob->templateId != Mob::DUMMY) || (person && own.mayFight(*person) && !person->isDown());
  return hasFoe ? nullptr : own.gateAtFeet();
}

void FocusActions::fire(bool skipGate) {
  OwnChar& own = Char::getOwnChar();
  const Waypoint* const gate = skipGate ? nullptr : gateToEnter();
  // A gate with a command uses up the whole press; nothing below runs then.
  if (gate && gate->label && gate->label->command) return gate->label->command->perform();
  if ((TileMap::instance().hasSpectators() && own.focus.npc) || own.isStopped()) return;
  own.vx = own.vy = 0;
  if (own.usesKind(SkillKind::AT_ONCE) && own.hasAttackTarget()) {
    if (checkSkill()) own.useCurrentSkillNow();
  } else {
    actOnFocus();
  }
  // Comes last because act sets the flag before it calls fire: a skill for others is used once and
  // not repeated.
  if (own.usesKind(SkillKind::FOR_OTHERS)) own.goesOnStriking = false;
}

void FocusActions::strike() {
  OwnChar& own = Char::getOwnChar();
  // A charge skill with a target doesn't fall through to the ordinary strike: when the check
  // fails, its charge ends instead.
  if (own.isChargeSkill() && own.hasAttackTarget())
    return checkSkill() ? own.pressChargeSkill() : own.charge.end();
  const bool onGround = own.standsOnGround();
  own.useSkill(GameTables::instance().skillAnimation(own.currentSkill->id), !onGround);
  if (onGround) own.hoverTicks = 20;
}

void FocusActions::useSkill(Skill* skill) {
  OwnChar& own = Char::getOwnChar();
  if (own.transformPose || WorldScreen::instance().isCharBusy() || own.currentTaskId() < TaskId::SKILLS)
    return;
  const int kind = skill->tmpl->kind;
  const bool hasNobody = kind == SkillKind::FOR_OTHERS && !own.focus.character;
  // Stores the new answer and yields the old one, which tells whether the previous skill had
  // lacked a target.
  const bool wasForNobody = std::exchange(lastWasForNobody_, hasNobody);
  const Skill* const before = std::exchange(lastSkill, skill);
  // After skill A, a first press of B makes this true: B becomes current and is reported, but
  // doesn't strike. The second press finds B in before and goes on. With no skill before, or after
  // one for others that had nobody, the first press already acts.
  const bool isOther = before && skill != before && !wasForNobody;  // then this use only selects it
  own.currentSkill = skill;
  if (kind == SkillKind::AT_ONCE && !isOther) return castSelfSkill(skill);  // its slot blinks until it works
  SkillBar::instance().selected = -1;
  if (isOther || kind == SkillKind::AIMED) own.goesOnStriking = false;
  if (isOther) return selectOnServer(*skill);
  if (kind == SkillKind::AIMED) return own.sendPointSkill(skill->tmpl->templateId);
  // A repeated skill is known to the server already. A new one gets here only if it was the first,
  // or followed one that had nobody.
  if (skill != before) selectOnServer(*skill);
  if (hasNobody || !own.hasAttackTarget()) return;
  fire(true);
  usedSkill = true;
}

void FocusActions::useSkillNow(Skill* skill) {
  if (isSkillForbidden()) return;
  if (Char::getOwnChar().usesKind(SkillKind::AT_ONCE)) return castSelfSkill(skill);
  choose(skill);
  fire(true);
}

void FocusActions::castSelfSkill(Skill* skill) {
  if (isSkillForbidden() || !checkSkill()) return;
  choose(skill);
  Char::getOwnChar().useCurrentSkillNow();
}

void FocusActions::pickUp() {
  OwnChar& own = Char::getOwnChar();
  const GroundItemPtr item = own.focus.item.lock();
  if (!item) return;
  own.turnTo(item->x);
  canvas().clearKeys();
  // Up to 40 sideways and 39 up or down the item is within reach. Beyond that this call only sets
  // off towards it, and picking it up takes another call.
  if (std::abs(own.x - item->x) > 40 || std::abs(own.y - item->y) > 39) {
    approach(item->x, item->y);
  } else if (item->templateId() == ASKED_ITEM) {
    askSpecialPickUp();
  } else {
    RequestService::instance().pickItem(item->mapItemId);
  }
}

void FocusActions::askSpecialPickUp() {
  const NpcPtr speaker = WorldScreen::makeTutor();
  speaker->confirmItemId = ASKED_ITEM;
  const TextTable& texts = TextTable::instance();
  WorldScreen::instance().showNpcMenu({texts.captionYes, texts.captionNo}, speaker);
  constexpr int icon = 5820;
  MenuQuestion::instance().show(texts.confirmPickUp, 100000, speaker, icon);
}

void FocusActions::act(const MapTargetPtr& target) {
  OwnChar& own = Char::getOwnChar();
  const ModSettings& settings = ModSettings::instance();
  WorldScreen& screen = WorldScreen::instance();
  const MobPtr mob = own.focus.mob.lock();
  // This only tells the player; the action below goes on all the same.
  if (mob && target == mob && settings.slaughterMobs && !settings.slaughterList.empty() &&
      !std::ranges::count(settings.slaughterList, mob->templateId)) {
    InfoTicker::info().addInfo(TextTable::instance().notInSlaughterList);
  }
  // While the captcha is shown, nothing but the NPC in focus can be chosen. stopUnderCeiling comes
  // last, so it isn't called for a target already refused.
  if (!target || (screen.captcha.isShown() && target != own.focus.npc.lock()) || stopUnderCeiling(target))
    return;
  MapTouch& touch = screen.mapTouch;
  touch.markFocus(target);
  own.dropMoveTarget();
  own.vx = own.vy = 0;
  target->onChosen();
  touch.setGoal(target->targetX(), target->targetY());
  own.showMoveMarker = true;
  // A Focus of its own sorts the target by kind, without touching the character's focus.
  Focus aim;  // the target itself needn't be in focus yet
  aim.set(target);
  // Must precede fire, which may clear the flag again. Mobs always set it, people only if they may
  // be attacked.
  own.goesOnStriking = aim.mob || own.canAttackChar(aim.character.lock());
  fire(true);
}

void FocusActions::takeKeys() {
  OwnChar& own = Char::getOwnChar();
  if (take(KeyCodes::TAB) || take(KeyCodes::RIGHT_SOFT)) own.cycleFocus();
  if (take(KeyCodes::Q)) {  // the letter also stops wheel and crystallizing (mod/shortcut_keys.cpp)
    // Called for its effect on the focus, which the next line reads.
    own.nearestGroundItem();
    if (own.focus.item) pickUp();
  }
  takeFireKey();
}

void FocusActions::takeFireKey() {
  constexpr int doublePress = 800;
  OwnChar& own = Char::getOwnChar();
  const auto& pressed = canvas().keyPressed;
  const CharPtr character = own.focus.character.lock();
  const MobPtr mob = own.focus.mob.lock();
  // These keys are only looked at, not taken, so they remain for whoever handles movement.
  if (pressed[KeyCodes::UP] || pressed[KeyCodes::LEFT] || pressed[KeyCodes::RIGHT]) {
    own.lowerWeapon();
  }
  if (!pressed[KeyCodes::FIRE]) return;
  if (own.goesOnStriking) {
    own.goesOnStriking = false;
    take(KeyCodes::LEFT);
    take(KeyCodes::RIGHT);
    // This press ends the striking and mustn't count as the first of a new pair; starting again
    // takes two more.
    lastFirePress_ = 0;
  } else if (!own.skillPlay.anim) {  // else the key waits for the end of the blow, and counts then
    const int64_t now = Clock::currentTimeMillis();
    // Each press becomes the start for the next. Presses at 1000 and 1700 make a pair; at 1000 and
    // 1800 they don't, since the gap must be below 800.
    const bool isSecond = now - std::exchange(lastFirePress_, now) < doublePress;
    if (!isSecond || own.isDown() || !canUseSkill() || !(mob || own.canAttackChar(character))) return;
    own.goesOnStriking = true;
    take(KeyCodes::FIRE);
  }
}

// What two quick presses have begun, whatever lies over the world meanwhile. A key that waits comes first: it
// may end this, and a strike drops all keys.
void FocusActions::goOnStriking() {
  if (std::ranges::count(canvas().keyPressed, true) > 0) return;
  OwnChar& own = Char::getOwnChar();
  const CharPtr character = own.focus.character.lock();
  const MobPtr mob = own.focus.mob.lock();
  const Skill* skill = own.currentSkill;
  // A pending move target holds the blows back, so the walk isn't broken off by fire, which sets
  // the speed to zero.
  if (everyNth(5) && own.goesOnStriking && !own.moveTarget && skill && !own.usesKind(SkillKind::AT_ONCE)) {
    // A person in focus goes before a mob: if he can't be attacked, the mob isn't tried.
    const bool hasEnemy = character ? own.canAttackChar(character) : mob && mob->isAlive();
    if (hasEnemy && !skill->isCooling()) fire(true);
  }
}

void FocusActions::update() {
  // Counts down for a passenger too; only the striking rests then.
  if (talkPause_ > 0) talkPause_--;
  if (!WorldScreen::isPassenger()) goOnStriking();
}
