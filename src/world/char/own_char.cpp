#include "world/char/own_char.h"

#include <algorithm>
#include <unordered_map>

#include "base/debug_log.h"
#include "base/game_util.h"
#include "base/log_wrapper.h"
#include "base/record_store.h"
#include "engine/utf8.h"
#include "net/requests/request_service.h"
#include "panel/panel_screen.h"
#include "play/info_ticker.h"
#include "texts/text_table.h"
#include "world/item/item.h"
#include "world/npc/bean_tree.h"
#include "world/npc/npc_char.h"
#include "world/skill/skill.h"
#include "world/talk/npc_talk.h"
#include "world/tasks/task.h"
#include "world/tasks/task_pointer.h"
#include "world/world_screen.h"

int OwnChar::currentTaskId() const { return task ? task->taskId : 0; }

// The hint of the current step: told by the tutor when it is marked so, else by the ticker.
static void tellTaskHint(const Task& task, bool showHint) {
  if (task.contentInfo.empty()) return;
  const std::string& hint = task.contentInfo[task.step];
  if (hint.empty()) return;
  WorldScreen::Shared& world = WorldScreen::shared();
  if (hint[0] != '#') {
    if (showHint) world.infoTicker->addInfo(hint);
    return;
  }
  const int race = std::clamp(Char::getOwnChar().race, 0, 2);
  const NpcPtr tutor = std::make_shared<NpcChar>(5, 0, -100, -100, 5, world.infoTicker->faces[race][2]);
  tutor->charId = 5;
  if (WorldScreen::isCurrent())
    NpcTalk::instance().queue(GameUtil::replace(hint, "#", ""), tutor);  // never over another NPC's words
}

template <size_t N>
static PanelScreen::Captions captions(const std::array<TextTable::TwoLines, N>& tabs) {
  PanelScreen::Captions result;
  for (const TextTable::TwoLines& tab : tabs) result.emplace_back(tab.begin(), tab.end());
  return result;
}

void OwnChar::applyTaskState(bool showHint) {
  if (!task) return;
  const int lastHint = static_cast<int>(task->contentInfo.size()) - 1;
  task->step = std::max(0, std::min(task->step, lastHint));
  tellTaskHint(*task, showHint);

  WorldScreen::Shared& world = WorldScreen::shared();
  WorldScreen& screen = WorldScreen::getInstance();
  world.controlsEnabled = true;
  DebugLog::log("TASKx " + std::to_string(task->taskId));
  canFly = task->taskId > 2;
  screen.right = nullptr;
  if (task->taskId == 0) {
    TaskPointer& pointer = TaskPointer::getInstance();
    pointer.mapStepDone = pointer.mapStepDone3 = false;
    screen.left = task->step > 4 ? screen.menuCommand : nullptr;
    world.controlsEnabled = false;
    if (task->step <= 4) {
      BeanTree::shared().infoBoxAllowed = task->step == 4;
      world.hudVisibility = task->step == 4 ? 1 : -1;
    }
  } else {
    screen.left = screen.menuCommand;
  }

  PanelScreen::shared().mapAvailable = task->taskId >= 0;
  const TextTable& texts = TextTable::getInstance();
  PanelScreen::instance().tabTable[PanelScreen::TYPE_CHARACTER] =
      task->taskId < 12 ? captions(texts.mainTabs) : captions(texts.mainTabsWithClan);
  if (task->taskId > 10) RecordStore::saveString("fake", "aa");
}

void OwnChar::dropTaskItems() {
  task.reset();
  for (ItemPtr& item : bagItems)
    if (item && item->isType(ItemTemplate::TaskItem)) item.reset();
  NpcChar::clearTaskMarkers();
}

void OwnChar::sortBox() {
  std::unordered_map<int, ItemPtr> stacks;  // the first stack of each kind
  for (ItemPtr& item : boxItems) {
    if (!item || !item->tmpl || !item->tmpl->stackable) continue;
    const auto [first, isNew] = stacks.try_emplace(item->tmpl->id, item);
    if (isNew) continue;
    first->second->quantity = GameUtil::toInt(int64_t{first->second->quantity} + item->quantity);
    item.reset();
  }
  size_t free = 0;
  for (ItemPtr& item : boxItems) {
    if (!item) continue;
    item->slot = static_cast<int>(free);
    std::swap(boxItems[free++], item);
  }
}

void OwnChar::useItem(int action, int place, int index, int templateId) const {
  LogWrapper::trace("USE ITEM! " + std::to_string(action));
  if (state != CharState::Dead) RequestService::instance().useItem(action, place, index, templateId);
}

bool OwnChar::useBeanItem() {
  for (const ItemPtr& item : bagItems) {
    if (!item || !item->isType(ItemTemplate::Bean)) continue;
    useItem(0, 1, -1, item->templateId());
    return true;
  }
  return false;
}

std::string OwnChar::levelText() const {
  const int last = static_cast<int>(levelNames.size()) - 1;
  std::string text = last < 0 ? "" : levelNames[std::clamp(levelIndex, 0, last)];
  text += "+" + std::to_string(levelPercent / 100) + "." + std::to_string(levelPercent % 100) + "%";
  return characterCount(text) < 24 ? text : GameUtil::replace(text, "cấp ", "c");
}

Skill* OwnChar::skillOfTemplate(const SkillTemplate& tmpl) const {
  for (Skill* skill : skills)
    if (skill && skill->tmpl && skill->tmpl->templateId == tmpl.templateId) return skill;
  return nullptr;
}

void OwnChar::reportSkill(int templateId) const {
  LogWrapper::trace(name + " SELECT SKILL " + std::to_string(templateId));
  RequestService::instance().selectSkill(templateId);
}

