#include "panel/follower_pages.h"

#include <algorithm>

#include "graphics/canvas.h"
#include "graphics/small_image_table.h"
#include "graphics/text_font.h"
#include "net/base_value.h"
#include "net/follower_order.h"
#include "net/item_step.h"
#include "net/race.h"
#include "net/requests/request_service.h"
#include "panel/item_commands.h"
#include "panel/paint/item_row_painter.h"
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
#include "world/game_tables.h"
#include "world/item/item.h"
#include "world/skill/skill.h"
#include "world/skill/skill_bar.h"

namespace {
constexpr int ROW_HEIGHT = 30, BASE_VALUES = 5;
constexpr size_t UNKNOWN_SKILLS = 102;  // a class whose first skill has the picture for them

// Both kinds of follower take the same command numbers; only the request differs.
void order(bool partner, int command) {
  RequestService& requests = RequestService::instance();
  partner ? requests.partnerCommand(command) : requests.petOrder(command);
}
}  // namespace

bool FollowerPage::isPartner() const { return panel.type == PanelScreen::TYPE_PARTNER; }

Char& FollowerPage::follower() const {
  return isPartner() ? Char::getSecondCompanion() : Char::getCompanion();
}

PanelHeader FollowerPage::paintStats(Canvas& g) const {
  const TextTable& texts = TextTable::instance();
  const Char& f = follower();
  const PanelHeader header(panel, g);
  header.portrait(f);
  // Gives the same pair in two spellings, first in full digits such as "1500/2000", then as
  // fineMoney writes it.
  const auto share = [&](int number, const std::string& name, int64_t value, int64_t whole) {
    header.amount(
        number, name,
        {std::to_string(value) + "/" + std::to_string(whole), fineMoney(value) + "/" + fineMoney(whole)});
  };
  share(0, "HP", f.hp, f.maxHp);
  share(1, "MP", f.mp, f.maxMp);
  header.line(2, field(texts.criticalWord, std::to_string(f.critical)) + "   " +
                     field(texts.armorWord, std::to_string(f.defense)));
  return header;
}

void FollowerEquipPage::opened() { panel.startRows(ROW_HEIGHT, PanelList::Start::restoreOrTop); }

int FollowerEquipPage::rows() const { return static_cast<int>(follower().bodyItems.size()); }

PanelPage::Action FollowerEquipPage::choice(int row) {
  return item_commands::withItem(follower().bodyItems[row], [this](const ItemPtr& item) {
    // Decided when the row is chosen, from the panel's type at that moment.
    const auto way = isPartner() ? ItemMove::PARTNER_TO_BAG : ItemMove::DISCIPLE_TO_BAG;
    panel.showItemMenu(item, {item_commands::move(TextTable::instance().takeOff, way, item)});
  });
}

void FollowerEquipPage::paint(Canvas& g) {
  const ItemRowPainter painter(g, panel);
  const auto& items = follower().bodyItems;
  paintRows(g, [&](int row, int y) { painter.paint(items[row], row, y, {.mostOptions = 2}); });
}

void FollowerEquipPage::paintHeader(Canvas& g) {
  const PanelHeader header(panel, g);
  header.portrait(follower());
  header.followerStrength(follower());
}

void FollowerStatusPage::opened() { panel.startRows(ROW_HEIGHT, PanelList::Start::restore); }

// Base values come first, then the skills: with 3 skills there are 8 rows, and row 5 is skill 0.
int FollowerStatusPage::rows() const { return static_cast<int>(follower().skills.size()) + BASE_VALUES; }

PanelPage::Action FollowerStatusPage::choice(int row) {
  const Char& f = follower();
  // A zero in one of these is taken to mean that the base values aren't there yet, and then no row
  // opens a menu.
  const bool isKnown = f.baseHp != 0 && f.baseMp != 0 && f.baseDamage != 0;
  if (row >= BASE_VALUES || !isKnown) return nullptr;
  // Fetches the follower anew when the action runs; just the row number is kept.
  return [this, row] { PotentialMenu(panel, follower(), row).open(); };
}

void FollowerStatusPage::paint(Canvas& g) {
  paintRows(g, [&](int row, int y) {
    const bool selected = row == panel.selectedRow, isSkill = row >= BASE_VALUES;
    g.setColor(isSkill ? (selected ? 0xfffb84 : 0xffd084) : selected ? 0xf9ff4a : 0xe7dfd2);
    // Starts 30 to the right to leave room for the slot picture, and is one pixel lower than the
    // row so that a gap shows between rows.
    g.fillRect(panel.contentX + 30, y, panel.contentWidth - 30, ROW_HEIGHT - 1);
    g.drawImage(SkillBar::slotImage(isSkill), panel.contentX, y);
    if (isSkill) {
      paintSkill(g, row - BASE_VALUES, y);
    } else {
      paintBaseValue(g, row, y);
    }
  });
}

void FollowerStatusPage::paintBaseValue(Canvas& g, int row, int y) const {
  const Char& f = follower();
  // The order is that of rows 0 to 4, the same number that PotentialMenu gets. BASE_VALUES must
  // not exceed the length of this array, or the index would run past its end.
  const int64_t current[] = {f.maxHp, f.maxMp, f.damage, f.defense, f.critical};
  const int64_t base = PotentialMenu(panel, f, row).base();
  // A base of 0 falls back to the present value: with base 0 and maxHp 1200, row 0 shows 1200.
  text_rows::paintBaseValue(g, panel, row, base != 0 ? base : current[row], y, 9);
}

void FollowerStatusPage::paintSkill(Canvas& g, int index, int y) const {
  const Skill* const skill = follower().skills[index];
  // The list may hold null; such a row keeps its ground and slot picture but gets no text.
  if (!skill) return;
  const int x = panel.contentX + 35;
  if (!skill->tmpl) {  // not learnt yet: its text says how one learns it
    const auto& classes = GameTables::instance().charClasses;
    // Index 102 needs at least 103 classes, and the class needs a first skill. Failing that only
    // the picture is left out; the text below is still drawn.
    if (classes.size() > UNKNOWN_SKILLS && !classes[UNKNOWN_SKILLS]->templates.empty()) {
      SmallImageTable::paint(g, classes[UNKNOWN_SKILLS]->templates[0]->iconId, panel.contentX + 8, y + 7, 0,
                             Canvas::TOP | Canvas::LEFT);
    }
    TextFont::smallDarkGreen().drawString(g, skill->moreInfo, x, y + 3);
    return;
  }
  SmallImageTable::paint(g, skill->tmpl->iconId, panel.contentX + 4, y + 4, 0, Canvas::TOP | Canvas::LEFT);
  TextFont::smallBlue().drawString(g, skill->tmpl->name, x, y + 3);
  TextFont::smallDarkGreen().drawString(
      g, field(TextTable::instance().levelWord, std::to_string(skill->level)), x, y + 15);
}

void FollowerStatusPage::paintHeader(Canvas& g) {
  paintStats(g).amount(3, TextTable::instance().potentialPoints,
                       {groupedPoints(follower().potential), fineMoney(follower().potential)});
}

void FollowerCommandPage::opened() {
  const TextTable& texts = TextTable::instance();
  // Built anew at each opening, since the last order depends on the player's own race, not the
  // follower's. Until then the list is empty and the page has no rows.
  orders_ = {{FollowerOrder::FOLLOW, texts.followOrder},
             {FollowerOrder::PROTECT, texts.protectOrder},
             {FollowerOrder::ATTACK, texts.attackOrder},
             {FollowerOrder::GO_HOME, texts.goHomeOrder},
             {FollowerOrder::FUSE, texts.fuseOrder}};
  if (Char::getOwnChar().race == Race::MARSH)
    orders_.push_back({FollowerOrder::FUSE_FOREVER, texts.fuseForeverOrder});
  panel.startRows(24, PanelList::Start::restore);
}

int FollowerCommandPage::rows() const { return static_cast<int>(orders_.size()); }

PanelPage::Action FollowerCommandPage::choice(int row) {
  // Copied out of the row, so that the action still holds its order if the list is rebuilt before
  // it runs.
  const int chosen = orders_[row].order;
  if (chosen != FollowerOrder::FUSE_FOREVER) {
    return [this, chosen] {
      order(isPartner(), chosen);
      // Noted at once, without waiting for the server, so that the header shows the new state. The
      // comparison relies on the order of the FollowerOrder numbers: those above GO_HOME are sent
      // but not kept as a state.
      if (chosen <= FollowerOrder::GO_HOME) follower().followerState = chosen;
    };
  }
  return [this] {
    // Whom the question is about is fixed when it opens. The answer then doesn't depend on the
    // page or on what the panel shows by that time.
    GameCanvas::instance().startYesNoDlg(TextTable::instance().confirmFuseForever, [partner = isPartner()] {
      GameCanvas::instance().endDlg();
      order(partner, FollowerOrder::FUSE_FOREVER);
    });
  };
}

void FollowerCommandPage::paint(Canvas& g) {
  paintRows(g, [&](int row, int y) { text_rows::paintCaption(g, panel, orders_[row].caption, row, y); });
}

void FollowerCommandPage::paintHeader(Canvas& g) {
  // The captions of the orders double as names of the states; a state without a row here gives an
  // empty one.
  const auto state = std::ranges::find(orders_, follower().followerState, &Row::order);
  paintStats(g).line(3, field(TextTable::instance().stateWord, state == orders_.end() ? "" : state->caption));
}
