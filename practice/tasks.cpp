/*
 * Leads a hero through a fixed list of tasks whose steps wait for talks, kills or collected
 * things. Progress is three numbers in the character: task and taskStep are indexes into tasks(),
 * and taskCount counts within the step. advanceTask() compares an event with the current step;
 * nextStep() moves on, pays the reward after a task's last step and sends the next description.
 * Targets and maps are stored by race, so one table serves all three.
 */
#include "practice/tasks.h"

#include "net/map_id.h"
#include "net/task_id.h"
#include "practice/bag.h"
#include "practice/descriptions.h"
#include "practice/fight.h"
#include "texts/amounts.h"

namespace practice {

namespace {

// By race.
constexpr std::array<int, 3> all(int (*place)(int race)) { return {place(0), place(1), place(2)}; }
constexpr std::array VILLAGES = all(MapId::village), HOMES = all(MapId::home), STATIONS = all(MapId::station);
// The race is the index: for race 1, FIELDS gives map 8 and WOODS map 9.
constexpr std::array FIELDS = {1, 8, 15}, WOODS = {2, 9, 16}, FAR = {4, 12, 18};
constexpr std::array ELDERS = {13, 14, 15}, TAILORS = {0, 1, 2}, CAPTAINS = {10, 11, 12},
                     FAMILY = {68, 69, 70};

constexpr std::array<int, 3> everywhere(int what) { return {what, what, what}; }

const TaskStep& stepOf(const Character& who) { return tasks()[who.task].steps[who.taskStep]; }

// In the first task, taskStep goes from 0 to 1, which is below its 2 steps, so only TASK_NEXT is
// sent. The next call makes it 2, pays 300 power and 500 gold, and starts the following task at
// step 0.
void nextStep(Hero& hero) {
  Character& who = hero.character;
  who.taskCount = 0;
  const Task& task = tasks()[who.task];
  if (++who.taskStep < std::ssize(task.steps)) return hero.send(Packet(ServerCommand::TASK_NEXT));
  reward(hero, task.power, task.gold);
  who.taskStep = 0;
  // The last task repeats: of six, index 5 gives min(6, 5) = 5, so its reward can be earned again.
  who.task = std::min<int>(who.task + 1, static_cast<int>(tasks().size()) - 1);
  hero.send(describeTask(who));
}

// A "#" in the text stands for the mob that counts.
std::string nameOf(const TaskStep& step, int race) {
  // With a mark, the target is used as an index into mobTemplates(), so only steps that aim at a
  // mob may carry one. Just the first mark is replaced.
  std::string name(step.name);
  if (const size_t mark = name.find('#'); mark != name.npos)
    name.replace(mark, 1, mobTemplates()[step.target[race]].name);
  return name;
}

}  // namespace

void reward(Hero& hero, int power, int gold) {
  hero.character.gold += gold;
  // Carries the gain, not the new total.
  hero.send(Packet(ServerCommand::ME_GAIN_GOLD).int32(gold));
  gainPower(hero, power);
  hero.inform("Bạn nhận được " + grouped(power) + " sức mạnh và " + grouped(gold) + " vàng");
}

// Clients know some tasks by their number: they lead through 1 to 3, and open clans, duels and far places
// with the later ones.
const std::vector<Task>& tasks() {
  using enum TaskStep::Kind;
  static const std::vector<Task> all = {
      {1,
       "Bước đầu tiên",
       "Cả nhà muốn biết bạn khỏe đến đâu.",
       {{KILL, everywhere(0), VILLAGES, 3, "Đánh ngã bù nhìn rơm", "Ba bù nhìn đứng ngay trong làng"},
        {TALK, FAMILY, HOMES, 0, "Về nhà báo tin cho gia đình",
         "Cả nhà đang chờ bạn trong ngôi nhà giữa làng"}},
       300,
       500},
      {2,
       "Rau trong vườn",
       "Có kẻ đang ăn hết rau của làng.",
       {{KILL, {1, 2, 3}, FIELDS, 6, "Đuổi kẻ ăn rau", "Chúng ở ngay bên phải làng"},
        {TALK, TAILORS, VILLAGES, 0, "Báo tin cho thợ may của làng", "Thợ may đứng giữa làng"}},
       800,
       1000},
      {3,
       "Hạt giống lạ",
       "Có thứ gì đó đang mọc trong bụng quái vật.",
       {{COLLECT, everywhere(STRANGE_SEED), FIELDS, 3, "Nhặt hạt giống lạ",
         "Quái ngoài làng đôi khi đánh rơi"},
        {TALK, ELDERS, VILLAGES, 0, "Đưa hạt giống cho trưởng làng", "Trưởng làng đang chờ"}},
       2000,
       2500},
      {4,
       "Chuyến tàu đầu tiên",
       "Trạm tàu vũ trụ nằm sau một cổng vòm.",
       {{TALK, CAPTAINS, STATIONS, 0, "Gặp người lái tàu", "Cổng vòm đứng ở bản đồ thứ hai bên phải làng"}},
       3000,
       3000},
      {5,
       "Tiếng vo ve",
       "Những kẻ biết bay làm cả làng mất ngủ. Chúng đánh đau lắm: hãy ghé thợ may mua áo quần tốt trước đã.",
       {{KILL, {4, 5, 6}, WOODS, 10, "Bắt những kẻ biết bay", "Chúng bay quanh cổng vòm dẫn tới trạm tàu"},
        {TALK, ELDERS, VILLAGES, 0, "Báo tin cho trưởng làng", "Trưởng làng muốn nghe bạn kể"}},
       8000,
       6000},
      {TaskId::FAR_COAST,
       "Tự do",
       "Từ đây đường là của bạn. Hãy luyện tập, kết bạn và khám phá.",
       {{KILL, {7, 8, 9}, FAR, 1000, "Luyện tập với #", "Chúc bạn lên đường vui vẻ"}},
       100000,
       100000},
  };
  return all;
}

Packet describeTask(const Character& who) {
  const Task& task = tasks()[who.task];
  Packet packet(ServerCommand::TASK_GET);
  packet.int16(task.id).byte(who.taskStep).text(task.name).text(task.details);
  packet.byte(static_cast<int>(task.steps.size()));
  for (const TaskStep& step : task.steps) {
    const int npc = step.kind == TaskStep::TALK ? step.target[who.race] : -1;
    packet.text(nameOf(step, who.race)).byte(npc).int16(step.map[who.race]).text(step.hint);
  }
  packet.int16(who.taskCount);
  // A second pass, because the needed counts follow the hero's own count. The first task sends 3
  // and -1, as its talk has nothing to count.
  for (const TaskStep& step : task.steps) packet.int16(step.count > 0 ? step.count : -1);
  return packet;
}

bool advanceTask(Hero& hero, TaskStep::Kind kind, int target) {
  Character& who = hero.character;
  const TaskStep& step = stepOf(who);
  // Heroes without a visitor make no progress.
  if (!hero.visitor || step.kind != kind || step.target[who.race] != target) return false;
  // The count goes up inside the condition, and a talk skips it. With a count of 3, two kills send
  // updates; the third makes 3 < 3 false and ends the step.
  if (kind != TaskStep::TALK && ++who.taskCount < step.count) {
    hero.send(Packet(ServerCommand::TASK_UPDATE).int16(who.taskCount));
    return true;
  }
  nextStep(hero);
  return true;
}

}  // namespace practice
