#pragma once

#include "world/char/char.h"
#include "world/char/purse.h"
#include "world/tasks/task_line.h"

struct Clan;
struct Task;
struct TaskOrder;

// The player's own character, with what no other figure has: tasks, a bag, a purse, and all that the panel
// tells about it. Char::ownCharPtr makes the one that there is.
class OwnChar final : public Char {
 public:
  OwnChar() { isOwn = cameraFollows = true; }

  // --- tasks
  std::shared_ptr<Task> task;
  int taskIdAtLogin = 0;  // until the task itself has come
  std::vector<TaskLine> taskLines;
  std::vector<std::shared_ptr<TaskOrder>> taskOrders;
  int currentTaskId() const;  // 0 without a task
  void applyTaskState(bool showHint);
  void dropTaskItems();

  // --- money and things
  Purse purse;
  std::vector<ItemPtr> bagItems, boxItems;  // by slot; empty slots are null
  void sortBox();  // merges equal stacks and closes gaps
  void useItem(int action, int place, int index, int templateId = -1) const;  // the dead use nothing
  bool useBeanItem();  // false without a bean

  // --- what it is and can do
  std::shared_ptr<Clan> clan;
  int clanPosition = 0;
  bool hasDisciple = false, hasPartner = false;
  int topRank = 0;
  std::vector<std::string> levelNames;
  std::string levelText() const;
  std::vector<Skill*> skillSlots;                           // those that can be put on a bar
  Skill* skillOfTemplate(const SkillTemplate& tmpl) const;  // the learned level of it
  void reportSkill(int templateId) const;                   // the chosen one
  bool canFly = true;
  bool reviveAllowed = false;
  void revive() override;

  // --- stats
  int64_t secondPotential = 0;
  std::array<int, 3> upgradeCounters{};  // gains per upgrade of HP, MP and damage
  int upgradeFactor = 0;
  bool extendedStats = false;  // the server tells the following ones
  int damageCut = 0, damageReflect = 0, dodge = 0, hpDrain = 0, mpDrain = 0;  // percent
  int stunCutPercent = 0, stunCutSeconds = 0;
  bool hasStunImmunity = false, hasChillImmunity = false, hasInvisibility = false, hasTeleport = false;
};
