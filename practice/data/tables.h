#pragma once

#include <array>
#include <cstdint>
#include <string_view>
#include <vector>

#include "net/item_type.h"
#include "net/race.h"

// The game's data as the server keeps it. The tables stand in the files of this folder, one theme each.
namespace practice {

using enum Race::Number;
using enum ItemType::Number;

struct ItemOption {
  std::string_view text;  // "#" stands for the value
  int activation = 0;
};
const std::vector<ItemOption>& itemOptions();  // by option id

struct ItemTemplate {
  int id;
  ItemType::Number type;
  int race;
  std::string_view name, description;
  int level;
  int power;  // needed to use it
  int icon;
  int part = -1;  // what it looks like on a body
  bool stackable = false;
  int price = 0;                                 // gold in shops; 0: not for sale
  std::vector<std::array<int, 2>> options = {};  // option id, value
};
const std::vector<ItemTemplate>& itemTemplates();
const ItemTemplate* findItem(int id);

// What the server itself gives or takes; more stand in ItemId.
enum {
  MAGIC_BEAN = 18,
  STRONG_BEAN = 19,
  DRUMSTICK = 20,
  TOMATO = 21,
  CARROT = 22,
  WHETSTONE = 24,
  SNAIL_SHELL = 25,
  OLD_COG = 26,
  STRANGE_SEED = 27,
  GOLD_COINS = 28,
  GEMSTONE = 29
};
constexpr int64_t GOLD_IN_A_BAR = 500'000'000;

struct SkillLevel {
  int64_t power;  // needed to learn it
  int mana, cooldownMs, rangeX, rangeY, damage;
};
struct SkillTemplate {
  int id;
  int firstSkill;  // id of its first level; the others follow. Clients find the animation under the same
                   // number
  std::string_view name;
  int manaKind;  // a SkillCost
  int kind;      // a SkillKind
  int icon;
  std::string_view damageText, description;
  std::vector<SkillLevel> levels;

  int skillId(int level) const { return firstSkill + level - 1; }  // level from 1
};
struct SkillClass {
  std::string_view name;
  std::vector<SkillTemplate> skills;
};
const std::array<SkillClass, 3>& skillClasses();  // by race
// The template and level behind a skill id; null when there is none.
struct KnownSkill {
  const SkillTemplate* skill = nullptr;
  int level = 0;
  const SkillLevel& numbers() const { return skill->levels[level - 1]; }
};
KnownSkill findSkill(int skillId);

struct NpcTemplate {
  int id;
  std::string_view name;
  int head, body, leg;
  int portrait;  // small picture
};
constexpr std::string_view STRANGER = "Khách lạ";  // in place of the numbers that nobody has
const std::vector<NpcTemplate>& npcTemplates();    // by id

struct MobTemplate {
  int move;  // a MobMove
  std::string_view name;
  int hp, roamRange, speed, shot;
};
const std::vector<MobTemplate>& mobTemplates();

// Power at which each level begins, and what the levels are called.
const std::vector<int64_t>& levelThresholds();
std::vector<std::string_view> levelNames(int race);

}  // namespace practice
