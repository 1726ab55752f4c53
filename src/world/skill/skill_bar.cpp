/*
 * Fills the two skill bars from layouts of template ids, sends them back in that form, and handles
 * taps and painting for the bar on display. The ids are looked up among the own character's skill
 * slots, so these must be filled before a layout arrives. A tap sets the hovered and selected
 * slots, which painting then lights up; the skill itself goes back to the caller, who decides what
 * to do with it.
 */
#include "world/skill/skill_bar.h"

#include <algorithm>

#include "base/log_wrapper.h"
#include "graphics/canvas.h"
#include "net/requests/request_service.h"
#include "texts/text_table.h"
#include "ui/command.h"
#include "ui/game_canvas.h"
#include "ui/input_field.h"
#include "ui/menu.h"
#include "world/char/own_char.h"
#include "world/skill/skill.h"

namespace {

constexpr int EMPTY = -1;

// Slots of the character may be null, so each is checked before its template is read. An id
// without a match gives null, which leaves a hole in the bar.
Skill* usableSkill(int templateId) {
  const auto& skills = Char::getOwnChar().skillSlots;
  const auto found = std::ranges::find_if(
      skills, [templateId](const Skill* skill) { return skill && skill->tmpl->templateId == templateId; });
  return found == skills.end() ? nullptr : *found;
}

// Ids go out in slot order with -1 for a hole, so a bar with only template 4 in front is sent as 4
// and nine times -1.
void send(const SkillBar::Slots& bar) {
  std::vector<int> layout;
  for (const Skill* skill : bar) layout.push_back(skill ? skill->tmpl->templateId : EMPTY);
  RequestService::instance().saveSkillSlots(layout);
}

// The server hears of a default layout.
void fill(SkillBar::Slots& bar, const std::vector<int>& layout) {
  // Clearing first matters: a layout shorter than ten, or fewer than ten skills below, leaves the
  // remaining slots empty instead of keeping old skills.
  bar.fill(nullptr);
  for (size_t i = 0; i < std::min(bar.size(), layout.size()); i++) bar[i] = usableSkill(layout[i]);
  if (!layout.empty()) return;
  const auto& skills = Char::getOwnChar().skillSlots;
  std::copy_n(skills.begin(), std::min(bar.size(), skills.size()), bar.begin());
  send(bar);
}

}  // namespace

void SkillBar::setTouchSkills(const std::vector<int>& layout) {
  LogWrapper::trace("GET onScreenSkill!");
  fill(touchSkills, layout);
}

void SkillBar::setKeySkills(const std::vector<int>& layout) {
  LogWrapper::trace("GET KEYSKILL!");
  fill(keySkills, layout);
}

void SkillBar::sendTouchSkills() const { send(touchSkills); }

void SkillBar::sendKeySkills() const { send(keySkills); }

void SkillBar::setCurrentSkill(const std::vector<int>& layout) {
  LogWrapper::trace("GET CURRENTSKILL!");
  OwnChar& own = Char::getOwnChar();
  if (!layout.empty()) {
    // An id that the character has no skill for keeps the current skill, which is then reported
    // again below.
    if (Skill* chosen = usableSkill(layout[0])) own.currentSkill = chosen;
  } else if (!own.skillSlots.empty()) {
    own.currentSkill = own.skillSlots.front();
  }
  if (own.currentSkill) own.reportSkill(own.currentSkill->tmpl->templateId);
}

// Puts the skill into the slot that the player chooses, and out of its old one.
void SkillBar::showKeySlotMenu(const SkillTemplate& tmpl) {
  const TextTable& texts = TextTable::instance();
  const auto& captions =
      InputField::shared().hasQwertyKeyboard ? texts.keySlotCaptions : texts.keySlotCaptionsAlt;
  Skill* const skill = Char::getOwnChar().skillOfTemplate(tmpl);
  std::vector<CommandPtr> slots;
  for (int i = 0; i < std::ssize(keySkills); i++) {
    slots.push_back(std::make_shared<Command>(captions[i], [this, skill, i] {
      // The old slot is emptied before the new one is filled; the other way round the skill would
      // be wiped from both. The skill was looked up when the menu opened, not when the slot is
      // chosen.
      std::ranges::replace(keySkills, skill, nullptr);
      keySkills[i] = skill;
      touchSkills = keySkills;
      sendKeySkills();
    }));
  }
  GameCanvas::instance().menu->show(std::move(slots));
}

// A bar with an empty first slot doesn't count as hidden, even if all ten are empty; painting and
// tapping then skip the empty slots one by one.
bool SkillBar::isHidden() const {
  return shown()[0] &&
         std::all_of(shown().begin() + 1, shown().end(), [](const Skill* skill) { return !skill; });
}

Skill* SkillBar::takeTap() {
  constexpr int inset = 12;
  hovered = -1;
  // This also keeps the division by the slot size below from dividing by zero.
  if (slotSize <= 0 || isHidden()) return nullptr;
  GameCanvas& canvas = GameCanvas::instance();
  const int left = x - slotSize / 2 + inset;
  const auto isOverRow = [&](int first) {
    return canvas.isPointerHoldIn(left, slotY(first) - slotSize / 2 + inset, ROW_LENGTH * slotSize, slotSize);
  };
  const bool isFirstRow = isOverRow(0);
  if (!isFirstRow && !isOverRow(ROW_LENGTH)) return nullptr;
  // With x 20 and slots of 30, the left edge is 17, and a press at 80 gives (80 - 17) / 30 =
  // column 2. The clamp keeps the column within the row when the press began outside it.
  const int column = std::clamp((canvas.pointerFirstX - left) / slotSize, 0, ROW_LENGTH - 1);
  const int slot = column + (!isFirstRow && canvas.pointerFirstY < y ? ROW_LENGTH : 0);
  if (!shown()[slot]) return nullptr;  // one sees the map there
  hovered = slot;
  // Hovering needs no finished click, so the slot lights up while the pointer is held; the
  // selection changes only with the click.
  if (!canvas.takeClick()) return nullptr;
  selected = slot;
  return shown()[slot];
}

const ImagePtr& SkillBar::slotImage(bool isLit) {
  struct Pictures {
    ImagePtr slot = Image::loadX4("/mainImage/myTexture2dskill"),
             lit = Image::loadX4("/mainImage/myTexture2dskill2");
  };
  const Pictures& pictures = perClient<Pictures>();
  return isLit ? pictures.lit : pictures.slot;
}

void SkillBar::paint(Canvas& g) const {
  if (isHidden()) return;
  constexpr int center = Canvas::HCENTER | Canvas::VCENTER;
  // On for four ticks of ten, 6 to 9.
  const bool isBlinking = GameCanvas::instance().gameTick % 10 > 5;
  for (int i = 0; i < std::ssize(shown()); i++) {
    Skill* const skill = shown()[i];
    if (!skill) continue;
    const int left = slotX(i), top = slotY(i);
    const bool isCurrent = skill == Char::getOwnChar().currentSkill;
    g.drawImage(slotImage(isCurrent), left - 1, top - 1);
    skill->paintIcon(left + 13, top + 13, g);
    if (i == hovered || (i == selected && isBlinking)) {
      g.drawImage(Command::shared().flare, left + 13, top + 14, center);
    }
  }
}
