// The player's task, and the side orders to hunt mobs.

#include <algorithm>
#include <string>
#include <vector>

#include "dispatch/handlers.h"
#include "net/session/message.h"
#include "play/task_state.h"
#include "world/char/own_char.h"
#include "world/npc/npc_char.h"
#include "world/tasks/task.h"
#include "world/tasks/task_order.h"

void onTaskGet(Message& message) {
  ByteReader& in = message.reader();
  const int taskId = in.readShort(), step = in.readByte();
  const std::string name = in.readUTF(), details = in.readUTF();
  const size_t count = in.checkedCount(in.readByte(), 7);
  std::vector<std::string> names(count), hints(count);
  std::vector<int> npcs(count), maps(count), targets(count, -1);
  for (size_t i = 0; i < count; i++) {
    names[i] = in.readUTF();
    npcs[i] = in.readByte();
    maps[i] = in.readShort();
    hints[i] = in.readUTF();
    if (names[i].empty()) hints[i].clear();
  }
  const int done = in.available() >= 2 ? in.readShort() : -1;
  for (int& target : targets) {
    if (in.available() >= 2) target = in.readShort();
  }

  OwnChar& me = Char::getOwnChar();
  me.task = std::make_shared<Task>(Task{taskId, step, name, details, std::move(names), std::move(targets),
                                        done, std::move(hints), std::move(npcs), std::move(maps)});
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
  Char::getOwnChar().taskOrders.push_back(std::move(order));
}

void onHuntTaskProgress(Message& message) {
  const int id = message.reader().readByte();
  const auto& orders = Char::getOwnChar().taskOrders;
  const auto order = std::ranges::find(orders, id, [](const auto& each) { return each->id; });
  if (order != orders.end()) (*order)->progress = message.reader().readShort();
}
