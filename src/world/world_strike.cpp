/*
 * Decides what happens when the player acts on the focus, by hand or through the automatic attack.
 * Skill slots lead to useSkillSlot, direct uses to useSkillNow, and both can end in fireAtFocus,
 * which tries a gate, an instant skill or a strike in that order. The server is told of a newly
 * chosen skill before it is used. currentSkill is what the character uses, while lastSkill
 * remembers the slot used before, so that a change can be told from a repeat.
 */
#include <algorithm>
#include <cstdlib>

#include "base/clock.h"
#include "net/requests/request_service.h"
#include "play/info_ticker.h"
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
#include "world/talk/menu_question.h"
#include "world/tasks/task.h"
#include "world/world_screen.h"

// Acting on the focus: strikes, pick-ups and the automatic attack.

namespace {

constexpr int ASKED_ITEM = 673;  // asks before it is picked up

// A missing skill or template counts as type 0, so callers can compare types without a null check.
int typeOf(const Skill* skill) { return skill && skill->tmpl ? skill->tmpl->type : 0; }

void selectOnServer(const Skill& skill) { Char::getOwnChar().reportSkill(skill.tmpl->templateId); }

// On these maps only fighters use skills.
bool isSkillForbidden() {
  const int mapId = TileMap::getInstance().mapId;
  return (mapId == 112 || mapId == 113) && Char::getOwnChar().pkMode == 0;
}

// Whole-number division rounds the limit down, and the limit itself counts: of 104 it is 20, so 20
// passes and 21 doesn't.
bool isBelowFifth(int64_t value, int64_t maximum) { return value <= maximum * 20 / 100; }

// The ready skill with the longest rest; the automatic attack leaves out those that need a hand.
Skill* chooseSkill(const Char& own) {
  static constexpr int byHand[]{7, 10, 11, 14, 23};
  Skill* best = nullptr;
  for (Skill* skill : WorldScreen::shared().skillBar.onScreenSkills) {
    if (!skill || !skill->tmpl || typeOf(skill) == 4) continue;
    // Still resting. Only skills past their cooldown and within the character's mana compete
    // below.
    if (Clock::currentTimeMillis() - skill->lastUseTime < skill->cooldown) continue;
    const int id = skill->tmpl->templateId;
    if (std::find(std::begin(byHand), std::end(byHand), id) != std::end(byHand)) continue;
    // Between ready skills with cooldowns of 500 and 3000 the second wins. On a tie the earlier
    // slot stays.
    if (own.mp >= skill->neededMp(own.maxMp) && (!best || skill->cooldown > best->cooldown)) best = skill;
  }
  return best;
}

// Reads the mob directly, so it must not be null.
bool isTarget(const MobPtr& mob) { return mob->isAlive() && mob->hp > 0 && !mob->isPet; }

void strike(WorldScreen& screen, Char& own) {
  if (!own.currentSkill) return;
  // A charge skill with a target is pressed instead of struck, and a failed check resets the
  // charge so that none is left over.
  if (own.isChargeSkill() && own.hasAttackTarget()) {
    if (screen.checkCurrentSkill())
      own.pressChargeSkill();
    else
      own.resetCharge();
    return;
  }
  // Read before the skill is used and kept, so the pose and the hover time rest on the same
  // answer.
  const bool onGround = own.standsOnGround();
  own.useSkill(GameTables::getInstance().skillAnimation(own.currentSkill->id), !onGround);
  if (onGround) own.hoverTicks = 20;
}

}  // namespace

void WorldScreen::fireAtFocus(bool skipGate) {
  OwnChar& own = Char::getOwnChar();
  // A gate underfoot comes first, unless the caller skips it or a mob with a template other than 0
  // is in focus. Its command then replaces the whole action.
  if (!skipGate && (!own.focus.mob || own.focus.mob->templateId == 0)) {
    const Waypoint* gate = own.gateAtFeet();
    if (gate && gate->label && gate->label->command) return gate->label->command->perform();
  }
  if ((TileMap::getInstance().mapId == 51 && own.focus.npc) || own.state == CharState::Dead) return;
  own.vx = own.vy = 0;
  // When the check fails here, nothing else is tried: the strike below is only for the other
  // cases.
  if (own.isInstantSkill() && own.hasAttackTarget()) {
    if (checkCurrentSkill()) own.useCurrentSkillNow();
  } else if (chooseTargetAction()) {
    strike(*this, own);
  }
  if (own.isCharSkill()) own.autoActTicks = 0;
}

// The first use of another skill selects it; the next one acts.
void WorldScreen::useSkillSlot(Skill* skill) {
  OwnChar& own = Char::getOwnChar();
  // Slots do nothing in a special pose, while the character is busy, or before task 2.
  if (own.specialPose || isCharBusy() || !own.task || own.task->taskId < 2) return;
  own.currentSkill = skill;
  const bool isOther = skill && skill != lastSkill;
  // Needs an earlier skill to change from. The very first skill has none, so it is selected and
  // used in the same call.
  if (isOther && lastSkill) {
    selectOnServer(*skill);
  } else if (typeOf(skill) == 4) {
    own.sendPointSkill(skill->tmpl->templateId);
  } else {
    if (typeOf(skill) == 3) {
      castSelfSkill(skill);
    } else {
      shared().skillBar.selected = -1;
      if (!skill) return;
      if (isOther) selectOnServer(*skill);
      // A skill of type 2 needs a character in focus. This return leaves lastSkill as it was.
      if (typeOf(skill) == 2 && !own.focus.character) return;
      if (own.hasAttackTarget()) {
        fireAtFocus(true);
        skillUsedThisFrame_ = true;
      }
    }
    lastSkill = skill;
    return;
  }
  lastSkill = skill;
  shared().skillBar.selected = -1;
  own.autoActTicks = 0;
}

void WorldScreen::useSkillNow(Skill* skill) {
  if (isSkillForbidden()) return;
  OwnChar& own = Char::getOwnChar();
  // An instant skill goes its own way, as it doesn't need the focus that fireAtFocus works on.
  if (own.isInstantSkill()) return castSelfSkill(skill);
  shared().skillBar.selected = -1;
  if (!skill) return;
  selectOnServer(*skill);
  resetView();
  own.currentSkill = skill;
  fireAtFocus(true);
}

void WorldScreen::castSelfSkill(Skill* skill) {
  if (isSkillForbidden() || !checkCurrentSkill()) return;
  shared().skillBar.selected = -1;
  if (!skill) return;
  selectOnServer(*skill);
  resetView();
  OwnChar& own = Char::getOwnChar();
  own.currentSkill = skill;
  own.useCurrentSkillNow();
}

void WorldScreen::pickUpFocusItem() {
  OwnChar& own = Char::getOwnChar();
  const GroundItemPtr item = own.focus.item.lock();
  if (!item) return;
  own.turnTo(item->x);
  GameCanvas::getInstance().clearKeys();
  // In reach means up to 40 sideways and 39 up or down. At 41 sideways the character walks there
  // instead of picking up.
  if (std::abs(own.x - item->x) > 40 || std::abs(own.y - item->y) > 39) {
    approach(item->x, item->y);
  } else if (item->templateId() == ASKED_ITEM) {
    askSpecialPickUp();
  } else {
    RequestService::instance().pickItem(item->mapItemId);
  }
}

void WorldScreen::askSpecialPickUp() {
  // The race is an index into the faces, so it is kept between 0 and 2.
  const int race = std::clamp(Char::getOwnChar().race, 0, 2);
  const NpcPtr speaker = std::make_shared<NpcChar>(5, 0, -100, 100, 5, shared().infoTicker->faces[race][2]);
  // This makes chooseNpcOption read the answer as a pick-up and not as an NPC's menu row. Yes has
  // to stay the first row, because row 0 picks up.
  speaker->confirmItemId = ASKED_ITEM;
  const TextTable& texts = TextTable::getInstance();
  showNpcMenu({texts.captionYes, texts.captionNo}, speaker);
  constexpr int ICON = 5820;
  MenuQuestion::instance().show(texts.confirmPickUp, 100000, speaker, ICON);
}

// Every 20th step while armed: eat, find a mob, hit it with the best skill.
void WorldScreen::autoAttackStep() {
  const Shared& world = shared();
  OwnChar& own = Char::getOwnChar();
  if (!world.autoFightEnabled || world.zoneChangeAsked || own.isDown() || own.charging || own.charge.ofSphere ||
      own.isChargeSkill())
    return;
  if (std::none_of(world.mapMobs.begin(), world.mapMobs.end(), [](const MobPtr& mob) { return mob->isAlive(); }))
    return;
  const bool hasBean = std::any_of(own.bagItems.begin(), own.bagItems.end(),
                                   [](const ItemPtr& item) { return item && item->isType(ItemTemplate::Bean); });
  // Without a bean the server gets a notice, at most once in 150 ticks.
  if (!hasBean && GameCanvas::getInstance().gameTick % 150 == 0) RequestService::instance().sendPeriodicNotice();
  if (isBelowFifth(own.hp, own.maxHp) || isBelowFifth(own.mp, own.maxMp)) eatBean();

  // A focus that is dead, has no life left or is a pet is replaced by the first fitting mob in the
  // list, not the nearest.
  if (!own.focus.mob || !isTarget(own.focus.mob.lock())) {
    own.focus.mob.reset();
    const auto next = std::find_if(world.mapMobs.begin(), world.mapMobs.end(), isTarget);
    if (next == world.mapMobs.end()) return;
    own.x = (*next)->x;
    own.y = (*next)->y;
    own.focus.mob = *next;
    // Sent after both coordinates are set, so the server gets the new place as a whole.
    Char::report();
  }
  // The next skill waits until the present one has been shown.
  if (own.isShowingSkill()) return;
  Skill* skill = chooseSkill(own);
  if (!skill) return;
  useSkillSlot(skill);
  actOn(own.focus.mob.lock());
}
