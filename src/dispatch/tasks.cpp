// The player's task, and the side orders to hunt mobs.

#include <algorithm>

#include "dispatch/handlers.h"
#include "net/session/message.h"
#include "play/task_state.h"
#include "world/char/own_char.h"
#include "world/npc/npc_char.h"
#include "world/tasks/task.h"
#include "world/tasks/task_order.h"

// Keeps the player's task and his hunting orders as the server reports them. onTaskGet replaces
// the whole task, while onTaskNext and onTaskUpdate change its step or count and do nothing
// without one. Hunting orders are a list of their own, with one entry for an id.
void onTaskGet(Message& message) {
  ByteReader& in = message.reader();
  Task task;
  task.taskId = in.readShort();
  task.step = in.readByte();
  task.name = in.readUTF();
  task.detail = in.readUTF();
  task.steps.resize(in.checkedCount(in.readByte(), 7));
  for (Task::Step& step : task.steps) {
    step.name = in.readUTF();
    step.npc = in.readByte();
    step.map = in.readShort();
    step.hint = in.readUTF();
    if (step.name.empty()) step.hint.clear();
  }
  // The counts at the end may be missing: with six bytes left, the task's count and those of the
  // first two steps are read, and further steps keep their initial value.
  task.count = in.available() >= 2 ? in.readShort() : -1;
  for (Task::Step& step : task.steps) {
    if (in.available() >= 2) step.count = in.readShort();
  }

  OwnChar& me = Char::getOwnChar();
  me.task = std::make_shared<Task>(std::move(task));
  if (me.focus.npc) NpcChar::clearTaskMarkers();
  applyTaskState(false);
}

void onTaskNext(Message&) {
  const auto& task = Char::getOwnChar().task;
  if (!task) return;
  task->step++;
  task->count = 0;
  NpcChar::clearTaskMarkers();
  applyTaskState(true);
}

void onTaskUpdate(Message& message) {
  ByteReader& in = message.reader();
  const int count = in.readShort();
  OwnChar& me = Char::getOwnChar();
  if (!me.task) return;
  me.task->count = count;
  if (me.focus.npc) NpcChar::clearTaskMarkers();
  // The guide point comes as a pair of shorts or not at all.
  if (in.available() < 4) return;
  me.guideX = in.readShort();
  me.guideY = in.readShort();
}

void onHuntTaskAdd(Message& message) {
  ByteReader& in = message.reader();
  auto order = std::make_shared<TaskOrder>();
  order->id = in.readByte();
  order->progress = in.readShort();
  order->target = in.readShort();
  order->name = in.readUTF();
  order->description = in.readUTF();
  order->mobTemplateId = in.readByte();
  in.readByte();
  auto& orders = Char::getOwnChar().taskOrders;
  // An order sent again replaces the old one and moves to the end. The comparison still needs
  // order, so it is moved from only afterwards.
  std::erase_if(orders, [&](const auto& each) { return each->id == order->id; });
  orders.push_back(std::move(order));
}

void onHuntTaskProgress(Message& message) {
  const int id = message.reader().readByte();
  const auto& orders = Char::getOwnChar().taskOrders;
  const auto order = std::ranges::find(orders, id, [](const auto& each) { return each->id; });
  if (order != orders.end()) (*order)->progress = message.reader().readShort();
}
