#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "net/skill_kind.h"

class Canvas;
struct SkillTemplate;

// One level of one skill. The SkillTable keeps every skill and template as long as the client lives,
// so everybody else holds plain pointers.
struct Skill {
  SkillTemplate* tmpl = nullptr;
  int id = 0;
  int level = 0;
  int64_t powerRequired = 0;
  int manaCost = 0;
  int cooldown = 0;  // milliseconds
  int rangeX = 0, rangeY = 0;
  int damage = 0;
  std::string moreInfo;

  int64_t lastUseTime = 0;
  bool triedWhileCooling = false;  // the player was too early: the icon blinks
  int percentTenths = 0;

  int64_t cost(int64_t maxMp) const;      // flat, or percent of the maximum
  int64_t neededMp(int64_t maxMp) const;  // the cost, but 1 for a skill that takes all there is

  bool isCooling() const;
  bool needsPlayer() const;  // nothing uses it by itself

  std::string percentText() const;   // 12.5%
  std::string cooldownText() const;  // seconds: 1.25
  void paintIcon(int x, int y, Canvas& g);
};

// One kind of skill with all its levels.
struct SkillTemplate {
  int templateId = 0;
  std::string name;
  int maxLevel = 0;
  int subType = SkillCost::AMOUNT;
  int kind = 0;  // a SkillKind
  int iconId = 0;
  std::vector<std::string> description;  // in lines
  std::vector<Skill*> skills;            // by level
  std::string nextLevelText;             // "#" stands for a value of the next level
};

// A race of characters and the skills it can learn.
struct CharClass {
  int id = 0;
  std::string name;
  std::vector<SkillTemplate*> templates;
};

struct SkillOptionTemplate {
  int id = 0;
  std::string name;  // "#" stands for the value
};

// All skills by id.
class SkillTable {
 public:
  static Skill* add(std::unique_ptr<Skill> skill);  // takes the place of an earlier one with its id
  static Skill* find(int id);                       // null when there is none
  static SkillTemplate* keep(std::unique_ptr<SkillTemplate> tmpl);
  static size_t count();
};
