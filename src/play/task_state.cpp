/*
 * Brings the game in line with the step of the player's task. applyTaskState() first forces the
 * step into range, then has its hint told, and last sets the keys, flying, the menu, the map and
 * the panel's tabs from the task's number. Without a task it changes nothing. It depends on the
 * present task and step alone, so it can be called again after each change of them.
 */
#include "play/task_state.h"

#include <algorithm>
#include <array>

#include "base/debug_log.h"
#include "base/game_util.h"
#include "base/record_store.h"
#include "net/npc_id.h"
#include "net/task_id.h"
#include "panel/panel_screen.h"
#include "play/info_ticker.h"
#include "play/task_pointer.h"
#include "play/world_screen.h"
#include "texts/text_table.h"
#include "world/char/own_char.h"
#include "world/npc/bean_tree.h"
#include "world/npc/npc_char.h"
#include "world/talk/npc_talk.h"
#include "world/tasks/task.h"

// The hint of the current step: told by the tutor when it is marked so, else by the ticker.
static void tellTaskHint(const Task& task, bool showHint) {
  // The step is used as an index without a test, so applyTaskState() must bring it into range
  // first.
  if (task.steps.empty()) return;
  const std::string& hint = task.steps[task.step].hint;
  if (hint.empty()) return;
  // "#Go home" is spoken by the tutor as "Go home". Such a hint is told even when showHint is
  // false, which holds back the ticker's hints alone.
  if (hint[0] != '#') {
    if (showHint) InfoTicker::info().addInfo(hint);
    return;
  }
  const NpcPtr tutor = WorldScreen::makeTutor();
  tutor->charId = NpcId::TUTOR;  // by this the ticker knows who talks
  if (WorldScreen::isCurrent())
    NpcTalk::instance().queue(GameUtil::replace(hint, "#", ""), tutor);  // never over another NPC's words
}

template <size_t N>
static PanelScreen::Captions captions(const std::array<TextTable::TwoLines, N>& tabs) {
  PanelScreen::Captions result;
  for (const TextTable::TwoLines& tab : tabs) result.emplace_back(tab.begin(), tab.end());
  return result;
}

void applyTaskState(bool showHint) {
  OwnChar& own = Char::getOwnChar();
  if (!own.task) return;
  Task& task = *own.task;
  const int last = static_cast<int>(task.steps.size()) - 1;
  // min() before max() also covers a task without steps: last is -1, and the result is 0. With
  // five steps, a step of 7 becomes 4.
  task.step = std::max(0, std::min(task.step, last));
  tellTaskHint(task, showHint);

  WorldScreen::Shared& world = WorldScreen::shared();
  WorldScreen& screen = WorldScreen::instance();
  // Set for all tasks first, then taken back in the first lesson, so that leaving the lesson gives
  // the keys back.
  world.controlsEnabled = true;
  DebugLog::log("TASKx " + std::to_string(task.taskId));
  own.canFly = task.taskId >= TaskId::FLIGHT;
  screen.right = nullptr;
  if (task.taskId == TaskId::FIRST_LESSON) {
    TaskPointer& pointer = TaskPointer::instance();
    // The pointer lives as long as the login, so its flags would otherwise still hold when the
    // first lesson is entered again.
    pointer.mapStepDone = pointer.mapStepDone3 = false;
    screen.left = task.step > 4 ? screen.menuCommand : nullptr;
    world.controlsEnabled = false;
    // Steps below 4 hide the bars and step 4 shows them. Later steps leave the value as it is.
    if (task.step <= 4) world.hudVisibility = task.step == 4 ? 1 : -1;
  } else {
    screen.left = screen.menuCommand;
  }

  PanelScreen::shared().mapAvailable = task.taskId >= 0;
  const TextTable& texts = TextTable::instance();
  PanelScreen::instance().tabTable[PanelScreen::TYPE_CHARACTER] =
      task.taskId < TaskId::CLANS ? captions(texts.mainTabs) : captions(texts.mainTabsWithClan);
  if (task.taskId > 10) RecordStore::saveString("fake", "aa");
}
