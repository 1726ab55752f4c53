/*
 * Lists the base values, the innate skill and the skill templates of the player's class as rows,
 * and decides what choosing each of them does. A row from FIRST_SKILL on stands for
 * templates()[row - FIRST_SKILL]; rows(), choice() and paint() share this numbering and have to
 * change together. Painting and the row menu both look up the learnt skill and ask nextLevel()
 * what comes after it, so they agree on whether a skill is at its end. The page keeps no data of
 * its own: it reads the player's character and the panel afresh each time.
 */
#include "panel/skill_page.h"

#include <algorithm>

#include "graphics/canvas.h"
#include "graphics/small_image_table.h"
#include "graphics/text_font.h"
#include "net/base_value.h"
#include "net/requests/request_service.h"
#include "net/skill_id.h"
#include "net/skill_kind.h"
#include "panel/paint/panel_header.h"
#include "panel/paint/text_rows.h"
#include "panel/panel_screen.h"
#include "panel/potential_menu.h"
#include "texts/amounts.h"
#include "texts/field.h"
#include "texts/text_table.h"
#include "ui/command.h"
#include "ui/game_canvas.h"
#include "world/char/own_char.h"
#include "world/skill/skill.h"
#include "world/skill/skill_bar.h"

namespace {
// Rows 0 to 4 are base values, row 5 is the innate skill and row 6 shows templates()[0]. One more
// base value would shift all three constants.
constexpr int BASE_VALUES = 5, INNATE_ROW = 5, FIRST_SKILL = 6;
constexpr int ROW_HEIGHT = 30;

// Without a class the list is empty and the page still has its first six rows. The empty vector is
// static because a reference to it leaves the function.
const std::vector<SkillTemplate*>& templates() {
  static const std::vector<SkillTemplate*> none;
  const auto& charClass = Char::getOwnChar().charClass;
  return charClass ? charClass->templates : none;
}

// The level that can be learnt next; none at the end.
const Skill* nextLevel(const SkillTemplate& tmpl, const Skill* learnt) {
  // Levels count from 1 but the vector from 0, so the learnt level is itself the index of the next
  // one: with level 3 learnt, skills[3] holds level 4. An unlearnt skill gets skills[0]. The end
  // comes with the vector's size or maxLevel, whichever is lower.
  const size_t level = learnt ? learnt->level : 0;
  return level < tmpl.skills.size() && (!learnt || learnt->level < tmpl.maxLevel) ? tmpl.skills[level]
                                                                                  : nullptr;
}

// This just opens a dialog and sends nothing. For an aimed skill the text depends on whether it is
// learnt; for other kinds it names the power required and the skill's moreInfo.
void explainSkill(const Skill& skill, bool learnt) {
  const TextTable& texts = TextTable::instance();
  GameCanvas::instance().startOKDlg(skill.tmpl->kind == SkillKind::AIMED
                                        ? (learnt ? texts.upgradeAtMaster : texts.goLearnAtMaster)
                                        : texts.freeUpgradePrefix + std::to_string(skill.powerRequired) +
                                              texts.freeUpgradeMiddle + skill.moreInfo +
                                              texts.freeUpgradeSuffix);
}

// The value is in tenths of a percent, so 1000 means 100% and everything above 999 shows the word
// for the maximum instead of a number.
std::string masteryText(const Skill& skill) {
  return skill.percentTenths > 999 ? TextTable::instance().maxWord : skill.percentText();
}
}  // namespace

void SkillPage::opened() { panel.startRows(ROW_HEIGHT, PanelList::Start::restore); }

int SkillPage::rows() const { return static_cast<int>(templates().size()) + FIRST_SKILL; }

PanelPage::Action SkillPage::choice(int row) {
  // The template is picked here, when the action is made, and kept as a plain pointer, so it has
  // to outlive the action. The index isn't checked: row must be below rows().
  const SkillTemplate* const skill = row < FIRST_SKILL ? nullptr : templates()[row - FIRST_SKILL];
  return [this, row, skill] {
    const OwnChar& own = Char::getOwnChar();
    // Tested when the action runs, not when it is made, so a player who died in between gets the
    // dialog too.
    if (own.state == CharState::Dead) {
      GameCanvas::instance().startOKDlg(TextTable::instance().cannotWhileExhausted);
    } else if (skill) {
      showSkillMenu(*skill);
    } else if (row == INNATE_ROW) {
      RequestService::instance().requestIntrinsic(0);
    } else {
      // What remains are rows 0 to 4, and the row number itself tells PotentialMenu which base
      // value is meant.
      PotentialMenu(panel, own, row).open();
    }
  };
}

void SkillPage::showSkillMenu(const SkillTemplate& tmpl) {
  const TextTable& texts = TextTable::instance();
  const Skill* const learnt = Char::getOwnChar().skillOfTemplate(tmpl);
  const Skill* const next = nextLevel(tmpl, learnt);
  const auto explain = [&](const std::string& caption) {
    // The command can run after this function has returned, so next and the learnt flag are
    // captured by value; capturing learnt or next by reference would leave them dangling.
    return std::make_shared<Command>(caption, [next, isLearnt = learnt != nullptr] {
      if (next) explainSkill(*next, isLearnt);
    });
  };
  std::vector<CommandPtr> commands;
  if (!learnt) {
    commands = {explain(texts.captionLearn)};
  } else {
    // A learnt skill gets two commands either way: upgrade and hot key while a next level exists,
    // hot key and close at the end.
    if (next) commands.push_back(explain(texts.upgradeCaption));
    // The capture refers to the template itself, not to a copy, so the template has to live as
    // long as the menu.
    commands.push_back(std::make_shared<Command>(texts.assignHotKey,
                                                 [&tmpl] { SkillBar::instance().showKeySlotMenu(tmpl); }));
    if (!next) commands.push_back(std::make_shared<Command>(texts.captionClose, nullptr));
  }
  panel.showRowMenu(std::move(commands));
  panel.info.showSkill(tmpl, learnt, next);
}

void SkillPage::paintHeader(Canvas& g) {
  const TextTable& texts = TextTable::instance();
  const OwnChar& own = Char::getOwnChar();
  const PanelHeader header(panel, g);
  // In ticks 11 to 19 of every 20 the shake switches between 0 and 1 pixel every two ticks: tick
  // 13 gives 13 % 4 / 2 = 0, tick 14 gives 1. In the other ticks the text rests.
  const int tick = GameCanvas::instance().gameTick, shake = tick % 20 > 10 ? tick % 4 / 2 : 0;
  header.portrait(own);
  header.centred(2, "Top " + std::to_string(own.topRank), TextFont::smallWhite());
  header.centred(14, texts.potentialPoints, TextFont::smallYellow());
  header.centred(26, groupedPoints(own.potential), TextFont::smallWhite(), shake);
  header.centred(38, field(texts.activityPoints, groupedPoints(own.secondPotential)), TextFont::smallYellow(),
                 shake);
}

void SkillPage::paint(Canvas& g) {
  paintRows(g, [&](int row, int y) {
    const bool selected = row == panel.selectedRow, innate = row == INNATE_ROW;
    g.setColor(innate ? (selected ? 0xfffb84 : 0xffd084) : selected ? 0xf9ff4a : 0xe7dfd2);
    // The ground starts 30 pixels in, beside the slot image, and is one pixel lower than the row,
    // which leaves a line between rows.
    g.fillRect(panel.contentX + 30, y, panel.contentWidth - 30, ROW_HEIGHT - 1);
    g.drawImage(SkillBar::slotImage(false), panel.contentX, y);
    if (innate) {
      paintInnateSkill(g, y);
    } else if (row < BASE_VALUES) {
      paintBaseValue(g, row, y);
    } else {
      paintSkill(g, *templates()[row - FIRST_SKILL], y);
    }
  });
}

void SkillPage::paintBaseValue(Canvas& g, int row, int y) const {
  const TextTable& texts = TextTable::instance();
  // Built just to ask for base, cost and gain. It is the same class that choice() opens for this
  // row.
  const PotentialMenu value(panel, Char::getOwnChar(), row);
  const std::string price =
      row == BaseValue::CRITICAL ? fineMoney(value.cost(1)) : groupedPoints(value.cost(1));
  text_rows::paintBaseValue(g, panel, row, value.base(), y, 3);
  TextFont::smallDarkGreen().drawString(
      g, field(price + " " + texts.potentialWord, texts.increaseLower + " " + std::to_string(value.gain())),
      panel.contentX + 35, y + 15);
}

void SkillPage::paintInnateSkill(Canvas& g, int y) const {
  const PanelScreen::Login& innate = PanelScreen::login();
  // Without a text the row keeps the bare ground and slot that paint() has already drawn.
  if (innate.intrinsicText.empty()) return;
  SmallImageTable::paint(g, innate.intrinsicIcon, panel.contentX + 4, y + 4, 0, Canvas::TOP | Canvas::LEFT);
  int lineY = y + 3;
  for (const std::string& line :
       TextFont::smallDarkGreen().splitToWidth(innate.intrinsicText, panel.contentWidth - 40)) {
    TextFont::smallDarkGreen().drawString(g, line, panel.contentX + 35, lineY);
    lineY += 12;
  }
}

void SkillPage::paintSkill(Canvas& g, const SkillTemplate& tmpl, int y) const {
  const TextTable& texts = TextTable::instance();
  const Skill* const learnt = Char::getOwnChar().skillOfTemplate(tmpl);
  const Skill* const next = nextLevel(tmpl, learnt);
  const TextFont& details = TextFont::smallDarkGreen();
  const int x = panel.contentX + 35, right = panel.contentX + panel.contentWidth - 5;
  SmallImageTable::paint(g, tmpl.iconId, panel.contentX + 4, y + 4, 0, Canvas::TOP | Canvas::LEFT);

  // Stays empty at the last level, where the branch below doesn't use it.
  const std::string price = next ? fineMoney(next->powerRequired) : "";
  if (!learnt) {
    TextFont::mediumGreen().drawString(g, tmpl.name, x, y + 3);
    // Both ends of the id range count, so a new skill with an id inside it would get the master's
    // wording as well.
    const bool fromMaster = tmpl.templateId >= SkillId::DAWN && tmpl.templateId <= SkillId::STEAM_BALL;
    const std::string wish =
        texts.enoughWord + " " + price + " " + (fromMaster ? texts.learnAtMaster : texts.learnAtTeacher);
    // A wish too wide for its place moves left until it ends at the panel's edge. With contentX 0,
    // a width of 176 and a text of 160, roomLeft is 16 and wins over x = 35.
    const int roomLeft = panel.contentX + panel.contentWidth - details.getWidth(wish);
    details.drawString(g, wish, std::min(x, roomLeft), y + 15);
    return;
  }
  TextFont::mediumBlue().drawString(g, tmpl.name, x, y + 3);
  TextFont::smallBlue().drawString(g, field(texts.levelWord, std::to_string(learnt->level)), right, y + 3,
                                   TextFont::RIGHT);
  if (!next) {
    details.drawString(g, texts.maxLevelReached, x, y + 15);
  } else if (tmpl.kind == SkillKind::AIMED) {
    paintMastery(g, *learnt, x, y + 15);
  } else {
    details.drawString(g,
                       texts.levelWord + " " + std::to_string(learnt->level + 1) + " " + texts.needWord +
                           " " + price + " " + texts.potentialWord,
                       x, y + 15);
  }
}

void SkillPage::paintMastery(Canvas& g, const Skill& skill, int x, int y) const {
  const TextFont& font = TextFont::smallDarkGreen();
  const std::string label = TextTable::instance().mastery + ": ";
  font.drawString(g, label, x, y);
  font.drawString(g, "(" + masteryText(skill) + ")", panel.contentX + panel.contentWidth - 5, y,
                  TextFont::RIGHT);
  // The bar follows the label's measured width, so it moves with the language of the text.
  const int barX = x + font.getWidth(label);
  g.setColor(0x6d646e);
  g.fillRect(barX, y + 4, 50, 5);
  g.setColor(0xb6fd36);
  // The bar is 50 pixels wide for 1000 tenths, one pixel per 20: 500 gives 25 pixels, 19 gives
  // none. The minimum keeps higher values inside the gray ground.
  g.fillRect(barX, y + 4, std::min(50, skill.percentTenths / 20), 5);
}
