/*
 * Answers questions about the player's tasks, items, beans and skills, and asks the server for
 * what changes them. Bag and box are lists by slot in which a null is an empty place, so each walk
 * over them tests the pointer first. Using an item goes through useItem, which only sends a
 * request; the bag itself is not changed here by it. Eating a bean builds on that and adds the
 * pause, the animations and the notice.
 */
#include "world/char/own_char.h"

#include <algorithm>
#include <unordered_map>

#include "base/clock.h"
#include "base/game_util.h"
#include "base/log_wrapper.h"
#include "engine/utf8.h"
#include "net/anim_id.h"
#include "net/item_id.h"
#include "net/item_step.h"
#include "net/item_type.h"
#include "net/requests/request_service.h"
#include "net/session/session.h"
#include "sound/sound_cues.h"
#include "texts/text_table.h"
#include "world/effects/anim_effect.h"
#include "world/item/ground_item.h"
#include "world/item/item.h"
#include "world/npc/npc_char.h"
#include "world/skill/skill.h"
#include "world/talk/notice.h"
#include "world/tasks/task.h"

std::string OwnChar::uniqueId() const { return Session::instance().address() + "/" + std::to_string(charId); }

// As long as upgradeFactor is not above 0, the price is reckoned with DAMAGE_FACTOR.
int64_t OwnChar::priceOf(int value, int64_t base, int times) const {
  return BaseValue::price(value, base, times, upgradeFactor > 0 ? upgradeFactor : BaseValue::DAMAGE_FACTOR);
}

int OwnChar::currentTaskId() const { return task ? task->taskId : 0; }

static const Task::Step& currentStep(const Task& task) {
  // Static because a reference to it is returned when the step number is outside the list.
  static const Task::Step none;
  return task.step >= 0 && task.step < std::ssize(task.steps) ? task.steps[task.step] : none;
}

int OwnChar::taskNpcTemplate() const { return task ? currentStep(*task).npc : -1; }

int OwnChar::taskMapId() const { return task ? currentStep(*task).map : -1; }

void OwnChar::dropTaskItems() {
  task.reset();
  // Only the pointer is cleared, so the other items keep their slots.
  for (ItemPtr& item : bagItems)
    if (item && item->isType(ItemType::TASK_ITEM)) item.reset();
  NpcChar::clearTaskMarkers();
}

bool OwnChar::hasRoomFor(const GroundItem& thing) const {
  const auto takesIt = [&](const ItemPtr& item) {
    // An empty slot takes anything; a filled one only takes a stackable item of the same template.
    return !item || (thing.tmpl && thing.tmpl->stackable && item->templateId() == thing.templateId());
  };
  return thing.isMoney() || std::ranges::any_of(bagItems, takesIt);
}

// First merges, then closes the gaps, since merging leaves new empty slots behind.
void OwnChar::sortBox() {
  std::unordered_map<int, ItemPtr> stacks;  // the first stack of each kind
  for (ItemPtr& item : boxItems) {
    if (!item || !item->tmpl || !item->tmpl->stackable) continue;
    const auto [first, isNew] = stacks.try_emplace(item->tmpl->id, item);
    if (isNew) continue;
    // The map shares the item with the box, so this raises the stack that stays there. The sum is
    // made in 64 bits to keep two large stacks from overflowing before toInt.
    first->second->quantity = GameUtil::toInt(int64_t{first->second->quantity} + item->quantity);
    item.reset();
  }
  size_t free = 0;
  for (ItemPtr& item : boxItems) {
    if (!item) continue;
    item->slot = static_cast<int>(free);
    // free never runs ahead of the loop, so the swap only moves items forward: with A, null, B, A
    // stays at 0 and B goes to 1, leaving the null last.
    std::swap(boxItems[free++], item);
  }
}

ItemPtr OwnChar::itemAt(int store, int index) const {
  // Every store other than WORN is read as the bag.
  const auto& items = store == ItemStore::WORN ? bodyItems : bagItems;
  return index >= 0 && static_cast<size_t>(index) < items.size() ? items[index] : nullptr;
}

void OwnChar::useItem(int step, int place, int index, int templateId) const {
  LogWrapper::trace("USE ITEM! " + std::to_string(step));
  if (state != CharState::Dead) RequestService::instance().useItem(step, place, index, templateId);
}

static int countOf(const std::vector<ItemPtr>& items, bool (*isMeant)(const Item&)) {
  int64_t count = 0;
  for (const ItemPtr& item : items) count += item && isMeant(*item) ? item->quantity : 0;
  return GameUtil::toInt(count);
}

int OwnChar::goldBarCount() const {
  return countOf(bagItems, [](const Item& item) { return item.templateId() == ItemId::GOLD_BAR; });
}

int OwnChar::beanCount() const {
  return countOf(bagItems, [](const Item& item) { return item.isType(ItemType::BEAN); });
}

bool OwnChar::useBeanItem() {
  for (const ItemPtr& item : bagItems) {
    if (!item || !item->isType(ItemType::BEAN)) continue;
    useItem(ItemStep::USE, ItemStore::BAG, -1, item->templateId());
    return true;
  }
  return false;
}

void OwnChar::eatBean() {
  const int64_t now = Clock::currentTimeMillis();
  // The pause counts from the last bean eaten; a try without beans returns below before
  // lastBeanTime is set.
  if (isBlocked || isDazed || isTied || now - lastBeanTime < BEAN_PAUSE) return;
  if (!useBeanItem()) {
    isOutOfBeans_ = true;
    return notify(TextTable::instance().outOfBeans);
  }
  AnimEffect::onCharacter(AnimId::MEAL, ownCharPtr(), 5);
  AnimEffect::onCharacter(AnimId::MEAL_SPARKLE, ownCharPtr(), 4);
  lastBeanTime = now;
  SoundCues::instance().cueEatBean();
}

void OwnChar::eatBeanByItself() {
  // The flag stays set after the notice and holds back further tries until the bag has beans
  // again.
  if (beanCount() > 0) isOutOfBeans_ = false;
  if (!isOutOfBeans_) eatBean();
}

std::string OwnChar::levelText() const {
  const int last = static_cast<int>(levelNames.size()) - 1;
  std::string text = last < 0 ? "" : levelNames[std::clamp(levelIndex, 0, last)];
  // levelPercent counts hundredths of a percent: 1205 gives 12 and 5, and the added zero makes it
  // "+12.05%". A remainder of 0 gives "+12.0%".
  const int64_t hundredths = levelPercent % 100;
  const char* const point = hundredths > 0 && hundredths < 10 ? ".0" : ".";
  text += "+" + std::to_string(levelPercent / 100) + point + std::to_string(hundredths) + "%";
  return characterCount(text) < 24 ? text : GameUtil::replace(text, "cấp ", "c");
}

Skill* OwnChar::skillOfTemplate(const SkillTemplate& tmpl) const {
  for (Skill* skill : skills)
    if (skill && skill->tmpl->templateId == tmpl.templateId) return skill;
  return nullptr;
}

void OwnChar::reportSkill(int templateId) const {
  LogWrapper::trace(name + " SELECT SKILL " + std::to_string(templateId));
  RequestService::instance().selectSkill(templateId);
}
