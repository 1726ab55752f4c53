/*
 * Keeps the player's skill lists in step with what the server sends. Messages carry ids,
 * SkillTable turns them into Skill objects, and these are shared as plain pointers by the learned
 * skills, the slots, the two bars and the current skill. A new level is another object with the
 * same template, so raising a skill means swapping the pointer in all of these places. Layouts and
 * waiting times are read here as well.
 */
#include "dispatch/skills.h"

#include <algorithm>
#include <string>
#include <vector>

#include "base/clock.h"
#include "dispatch/dispatch_util.h"
#include "dispatch/handlers.h"
#include "graphics/image_cache.h"
#include "net/session/message.h"
#include "net/skill_kind.h"
#include "texts/text_table.h"
#include "world/char/own_char.h"
#include "world/skill/skill.h"
#include "world/skill/skill_bar.h"

namespace {

constexpr int SKILL_PICTURES = 20;
enum UpdateKind { NewLevel = -1, Mastery = 0, Pictures = 1 };

// The kind has to lie from STRIKE to AIMED, both included. A maximum level of 0 then fits at once,
// while a skill with a maximum of 7 needs at least level 1.
bool fitsOnBar(const Skill& skill) {
  const SkillTemplate& tmpl = *skill.tmpl;
  if (tmpl.kind < SkillKind::STRIKE || tmpl.kind > SkillKind::AIMED) return false;
  return tmpl.maxLevel == 0 || (tmpl.maxLevel > 0 && skill.level > 0);
}

// Compares templates and not pointers or ids, because those differ between two levels of one
// skill. Null equals nothing, not even null.
bool isSameSkill(const Skill* a, const Skill* b) {
  return a && b && a->tmpl->templateId == b->tmpl->templateId;
}

void addSkill(Skill* skill) {
  OwnChar& me = Char::getOwnChar();
  // Fills an empty choice or renews the pointer to another level of the same skill. A different
  // current skill is left alone.
  if (!me.currentSkill || isSameSkill(me.currentSkill, skill)) me.currentSkill = skill;
  me.skills.push_back(skill);
  if (!fitsOnBar(*skill)) return;
  // Reached only by skills that fit on the bar, so one still at level 0 with a maximum above 0
  // isn't reported.
  if (skill->tmpl->templateId == me.script.skillId) me.reportSkill(me.script.skillId);
  me.skillSlots.push_back(skill);
}

// Swaps the first entry with the same template in place. If there is none the list stays as it is;
// nothing is added.
template <class List>
void replaceFirst(List& skills, Skill* skill) {
  const auto old =
      std::ranges::find_if(skills, [&](const Skill* other) { return isSameSkill(other, skill); });
  if (old != std::ranges::end(skills)) *old = skill;
}

// The id is that of the new level, so it is looked up in the table and not among the learned
// skills, which still hold the old one.
void raiseSkill(int id) {
  Skill* skill = SkillTable::find(id);
  if (!skill) return;
  OwnChar& me = Char::getOwnChar();
  SkillBar& bar = SkillBar::instance();
  replaceFirst(me.skills, skill);
  replaceFirst(me.skillSlots, skill);
  replaceFirst(bar.touchSkills, skill);
  replaceFirst(bar.keySkills, skill);
  if (isSameSkill(me.currentSkill, skill)) me.currentSkill = skill;
  const auto& texts = TextTable::instance();
  tellPlayer(texts.upgradedSkillPrefix + skill->tmpl->name + texts.upgradedSkillMiddle +
             std::to_string(skill->level));
}

// Matches the exact id, level included, unlike isSameSkill.
Skill* findLearned(int id) {
  const auto& skills = Char::getOwnChar().skills;
  const auto found = std::ranges::find(skills, id, &Skill::id);
  return found == skills.end() ? nullptr : *found;
}

// Asks for the pictures ahead of their first use.
void fetchPictures(const Skill& skill, int level) {
  const std::string name =
      "Skills_" + std::to_string(skill.tmpl->templateId) + "_" + std::to_string(level) + "_";
  // For template 3 at level 2 this asks for Skills_3_2_0 to Skills_3_2_19.
  for (int i = 0; i < SKILL_PICTURES; i++) ImageCache::get(name + std::to_string(i));
}

}  // namespace

void readSkillList(ByteReader& in) {
  // All ids are read before the lists are cleared, so an exception while reading leaves the old
  // skills in place.
  std::vector<int> ids(in.checkedCount(in.readByte(), 2));
  for (int& id : ids) id = in.readShort();
  OwnChar& me = Char::getOwnChar();
  me.skills.clear();
  me.skillSlots.clear();
  for (const int id : ids) {
    if (Skill* skill = SkillTable::find(id)) addSkill(skill);
  }
  // Sorts the learned skills only; skillSlots keeps the order in which the ids came.
  std::ranges::stable_sort(me.skills, {}, [](const Skill* skill) { return skill->tmpl->templateId; });
}

void learnSkill(ByteReader& in) {
  const int id = in.readShort();
  Skill* skill = SkillTable::find(id);
  if (!skill) return;
  addSkill(skill);
  const bool isFirstSkill = id == 0 || id == 14 || id == 28;  // everybody has it
  if (!isFirstSkill) tellPlayer(TextTable::instance().learnedSkillPrefix + skill->tmpl->name);
}

void updateSkill(ByteReader& in) {
  const int id = in.readShort();
  // A message that ends after the id has no kind and means a new level.
  const int kind = in.available() > 0 ? in.readByte() : static_cast<int>(NewLevel);
  if (kind == NewLevel) return raiseSkill(id);
  Skill* skill = findLearned(id);
  if (kind == Pictures && skill) fetchPictures(*skill, in.readByte());
  if (kind == Mastery && skill) skill->percentTenths = in.readShort();
}

void readSkillLayout(ByteReader& in) {
  const std::string name = in.readUTF();
  const Bytes bytes = in.readBytes(in.checkedCount(in.readInt(), 1));
  std::vector<int> layout;
  // The detour through int8_t turns 255 into -1, as the signed bytes in onSkillShortcuts come out.
  for (const uint8_t byte : bytes) layout.push_back(static_cast<int8_t>(byte));
  SkillBar& bar = SkillBar::instance();
  if (name == "KSkill") bar.setKeySkills(layout);
  if (name == "OSkill") bar.setTouchSkills(layout);
  if (name == "CSkill") bar.setCurrentSkill(layout);
}

// The same layout for keys and screen, as the server keeps it.
void onSkillShortcuts(Message& message) {
  std::vector<int> layout(10);
  for (int& templateId : layout) templateId = message.reader().readByte();
  SkillBar& bar = SkillBar::instance();
  bar.setKeySkills(layout);
  bar.setTouchSkills(layout);
  bar.setCurrentSkill(layout);
}

// How long the player still has to wait for skills.
void onSkillCooldowns(Message& message) {
  ByteReader& in = message.reader();
  // There is no count; pairs follow until the message ends.
  while (in.available() > 0) {
    const int id = in.readShort(), remaining = in.readInt();
    for (Skill* skill : Char::getOwnChar().skills) {
      // A remaining time as long as the whole cooldown or longer is passed over, and lastUseTime
      // stays as it was.
      if (skill->id != id || remaining >= skill->cooldown) continue;
      // Puts the last use back to where the remaining time fits: with a cooldown of 10000 and 4000
      // left, it was 6000 ms ago. The cooldown is widened first so that the subtraction can't
      // overflow an int.
      skill->lastUseTime = Clock::currentTimeMillis() - (int64_t{skill->cooldown} - remaining);
    }
  }
}
