/*
 * Fills the two bars of ten skill slots, on the screen and on the keys, from lists of template
 * ids, and sends them back in the same form. An empty list means that nothing was saved: the own
 * character's skills are then taken in order and sent at once. The slot menus change no bar
 * themselves; each entry carries the skill and the slot number for whoever handles the command.
 */
#include <algorithm>

#include "app/game_canvas.h"
#include "base/log_wrapper.h"
#include "net/requests/request_service.h"
#include "texts/text_table.h"
#include "ui/widgets/command.h"
#include "ui/widgets/input_field.h"
#include "ui/widgets/menu.h"
#include "world/char/char.h"
#include "world/world_screen.h"

namespace {

using Bar = std::array<Skill*, 10>;

constexpr int EMPTY = -1;
enum Action { PUT_ON_SCREEN = 11120, PUT_ON_KEY = 11121 };

// The list may hold null entries, which are passed over. An id that the character has no skill for
// gives null, and so the slot stays empty.
Skill* usableSkill(int templateId) {
  const auto& skills = Char::getOwnChar().skillSlots;
  const auto found = std::ranges::find_if(
      skills, [templateId](const Skill* skill) { return skill && skill->tmpl->templateId == templateId; });
  return found == skills.end() ? nullptr : *found;
}

// Clears the bar first, so a list of 3 ids leaves the other 7 slots empty; ids after the tenth are
// ignored.
void fill(Bar& bar, const std::vector<int>& layout) {
  bar.fill(nullptr);
  for (size_t i = 0; i < std::min(bar.size(), layout.size()); i++) bar[i] = usableSkill(layout[i]);
}

// Writes only as many slots as there are skills and leaves the rest as they were, which after fill
// means empty.
void fillWithDefault(Bar& bar) {
  const auto& skills = Char::getOwnChar().skillSlots;
  for (size_t i = 0; i < std::min(bar.size(), skills.size()); i++) bar[i] = skills[i];
}

void send(const Bar& bar) {
  std::vector<int> layout;
  // Empty slots are sent as -1 rather than left out, because the position in the list is the slot.
  for (const Skill* skill : bar) layout.push_back(skill ? skill->tmpl->templateId : EMPTY);
  RequestService::instance().saveSkillSlots(layout);
}

template <class Caption>
void showSlotMenu(const SkillTemplate& tmpl, int action, Caption captionOf, const Bar* marked) {
  Skill* const skill = Char::getOwnChar().skillOfTemplate(tmpl);
  std::vector<CommandPtr> slots;
  for (int i = 0; i < 10; i++) {
    slots.push_back(std::make_shared<Command>(captionOf(i), action, WorldScreen::SlotChoice{skill, i}));
    // Marks the slots that already hold some skill, if a bar was given to look at.
    slots.back()->emphasised = marked && (*marked)[i];
  }
  GameCanvas::getInstance().menu->show(std::move(slots));
}

}  // namespace

void WorldScreen::setOnScreenSkills(const std::vector<int>& layout) {
  LogWrapper::trace("GET onScreenSkill!");
  fill(shared().onScreenSkills, layout);
  // Only a list without entries brings the defaults. One that holds nothing but unknown ids leaves
  // the bar empty and sends nothing.
  if (layout.empty()) loadDefaultOnScreenSkills();
}

void WorldScreen::setKeySkills(const std::vector<int>& layout) {
  LogWrapper::trace("GET KEYSKILL!");
  fill(shared().keySkills, layout);
  if (layout.empty()) loadDefaultKeySkills();
}

void WorldScreen::loadDefaultOnScreenSkills() {
  fillWithDefault(shared().onScreenSkills);
  sendOnScreenSkills();
}

void WorldScreen::loadDefaultKeySkills() {
  fillWithDefault(shared().keySkills);
  sendKeySkills();
}

void WorldScreen::sendOnScreenSkills() { send(shared().onScreenSkills); }

void WorldScreen::sendKeySkills() { send(shared().keySkills); }

void WorldScreen::setCurrentSkill(const std::vector<int>& layout) {
  LogWrapper::trace("GET CURRENTSKILL!");
  Char& own = Char::getOwnChar();
  if (!layout.empty()) {
    // An unknown id keeps the skill chosen before.
    if (Skill* chosen = usableSkill(layout[0])) own.currentSkill = chosen;
  } else if (!own.skillSlots.empty()) {
    own.currentSkill = own.skillSlots.front();
  }
  // The choice is reported even if it didn't change. The check is needed since there may be no
  // skill at all.
  if (own.currentSkill) RequestService::instance().selectSkill(own.currentSkill->tmpl->templateId);
}

void WorldScreen::showOnScreenSlotMenu(const SkillTemplate& tmpl) {
  const std::string& label = TextTable::getInstance().slotLabel;
  // Slots count from 0 in the code but from 1 in the caption.
  showSlotMenu(
      tmpl, PUT_ON_SCREEN, [&](int i) { return label + std::to_string(i + 1); }, &shared().onScreenSkills);
}

void WorldScreen::showKeySlotMenu(const SkillTemplate& tmpl) {
  const TextTable& texts = TextTable::getInstance();
  const auto& captions =
      InputField::shared().hasQwertyKeyboard ? texts.keySlotCaptions : texts.keySlotCaptionsAlt;
  // The menu asks for captions 0 to 9, so both tables need ten entries. No bar is passed, so no
  // key is emphasised.
  showSlotMenu(
      tmpl, PUT_ON_KEY, [&](int i) { return captions[i]; }, nullptr);
}
