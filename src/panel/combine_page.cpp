/*
 * Shows the items laid out for a smith as a list, with one more row below them for the button that
 * sends them off. The items live in the shared SmithTable and not in the page, so the static putIn
 * and takeOut can change them without a page at hand. Both also tell Crystallizing, which may work
 * on the item by itself. While the table is empty, its guide text is painted in place of the list.
 */
#include "panel/combine_page.h"

#include <algorithm>

#include "automation/mod_settings.h"
#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "net/requests/request_service.h"
#include "net/smith_step.h"
#include "panel/combine_effect.h"
#include "panel/crystallizing.h"
#include "panel/item_commands.h"
#include "panel/paint/item_row_painter.h"
#include "panel/paint/panel_header.h"
#include "panel/panel_prompts.h"
#include "panel/panel_screen.h"
#include "panel/smith_table.h"
#include "texts/text_table.h"
#include "ui/command.h"
#include "ui/frame_painter.h"
#include "ui/game_canvas.h"
#include "world/item/item.h"
#include "world/map_things.h"
#include "world/npc/npc_char.h"

namespace {
constexpr int NOBODY = 1410;  // the picture when the NPC is not on the map

SmithTable& table() { return SmithTable::instance(); }
}  // namespace

// The extra row is the button: three items give 4 rows, with the button at row 3. An empty table
// still has 1 row, for which choice gives no action.
int CombinePage::rows() const { return static_cast<int>(table().items.size()) + 1; }

PanelPage::Action CombinePage::choice(int row) {
  const int count = static_cast<int>(table().items.size());
  if (count == 0) return nullptr;
  if (row < count) {
    return item_commands::withItem(table().items[row], [this](const ItemPtr& item) { showMenu(item); });
  }
  // The slots are noted when the action is made and compared when it runs. If the table has
  // changed in between, nothing is sent, so the smith never gets a set other than the one the
  // player chose.
  return [this, slots = table().slots()] {
    panel.resetRow();
    if (slots != table().slots()) return;
    RequestService::instance().combine(SmithStep::COMBINE, slots);
  };
}

void CombinePage::showMenu(const ItemPtr& item) {
  const TextTable& texts = TextTable::instance();
  std::vector<CommandPtr> commands = {item_commands::withItem(texts.takeOut, item, takeOut)};
  if (ModSettings::instance().autoCrystallize) {
    commands.push_back(item_commands::withItem(texts.enterStars, item, [](const ItemPtr& chosen) {
      Crystallizing::instance().put(chosen);  // anew: an earlier wish may have been fulfilled
      PanelPrompts::instance().starCount();
    }));
  }
  panel.showItemMenu(item, std::move(commands));
}

void CombinePage::putIn(const ItemPtr& item) {
  GameCanvas& canvas = GameCanvas::instance();
  auto& list = table().items;
  // Items are compared by slot, so another object for the same slot is refused too.
  if (std::ranges::any_of(list, [&](const ItemPtr& other) { return other->slot == item->slot; })) {
    canvas.startOKDlg(TextTable::instance().alreadyHaveItem);
    return;
  }
  // takeOut clears this mark again; the two must stay a pair.
  item->inTrade = true;
  list.push_back(item);
  // With several items on the table, the last one put in is the one that Crystallizing remembers.
  Crystallizing::instance().put(item);
}

void CombinePage::takeOut(const ItemPtr& item) {
  item->inTrade = false;
  // The item must not be a reference into this list, as erasing shifts the elements. The menu
  // command passes a pointer of its own.
  std::erase(table().items, item);
  Crystallizing::instance().takeOut();
}

void CombinePage::paint(Canvas& g) {
  if (table().items.empty()) {
    if (panel.isOpen()) paintGuide(g);  // while it slides out the list is empty already
    return;
  }
  const ItemRowPainter painter(g, panel);
  const int count = static_cast<int>(table().items.size());
  paintRows(g, [&](int row, int y) {
    if (row < count) {
      painter.paint(table().items[row], row, y);
    } else {
      paintButton(g, row, y);
    }
  });
}

void CombinePage::paintGuide(Canvas& g) const {
  const int count = static_cast<int>(table().guide.size());
  // Centres the block of lines, each 14 high and so 7 to either side. Four lines around a middle
  // of 100 start at 100 - 28 + 5 = 77.
  int y = panel.contentY + panel.contentHeight / 2 - count * 7 + 5;
  for (const std::string& line : table().guide) {
    TextFont::mediumBrown().drawString(g, line, panel.contentX + panel.contentWidth / 2, y, TextFont::CENTER);
    y += 14;
  }
}

void CombinePage::paintButton(Canvas& g, int row, int y) const {
  const bool pressed = row == panel.selectedRow;
  const int x = panel.contentX + panel.contentWidth / 2, middle = y + panel.rowHeight / 2;
  g.drawImage(pressed ? FramePainter::shared().btnLFocusImage : FramePainter::shared().btnLImage, x, middle,
              Canvas::HCENTER | Canvas::VCENTER);
  const TextFont& font = pressed ? TextFont::mediumDarkGreen() : TextFont::mediumBrown();
  font.drawString(g, TextTable::instance().upgradeCaption, x, middle - 5, TextFont::CENTER);
}

void CombinePage::paintHeader(Canvas& g) {
  const PanelHeader header(panel, g);
  // Looked up at each paint, so the picture follows when the NPC appears or goes.
  const NpcPtr npc = MapThings::instance().findNpc(CombineEffect::instance().smithId);
  header.picture(npc ? npc->avatarId : NOBODY);
  int y = 5;
  for (const std::string& line : table().greeting) {
    header.centred(y, line, TextFont::smallWhite());
    y += 14;
  }
}
