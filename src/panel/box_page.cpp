/*
 * Lists the box's slots page by page, with row 0 kept for the page selector. The shared paged_rows
 * helpers work out pages and keys from the slot count and panel.bagPage, and itemOfRow() turns a
 * row of the current page into a slot for both choice() and paint(). Choosing an item opens a menu
 * of commands for it.
 */
#include "panel/box_page.h"

#include <algorithm>

#include "net/item_step.h"
#include "panel/item_commands.h"
#include "panel/paged_rows.h"
#include "panel/paint/item_row_painter.h"
#include "panel/paint/panel_header.h"
#include "panel/panel_lists.h"
#include "panel/panel_screen.h"
#include "texts/text_table.h"
#include "ui/command.h"
#include "world/char/own_char.h"
#include "world/item/item.h"

namespace {
constexpr int BOX_PICTURE = 526;

int slotCount() { return static_cast<int>(Char::getOwnChar().boxItems.size()); }

// With PAGE_SIZE p, row 1 of page 2 is slot 2p. Row 0 would give -1 on page 0 but the previous
// page's last slot on later pages, so callers deal with the selector first. An empty slot or one
// past the end gives null.
ItemPtr itemOfRow(const PanelScreen& panel, int row) {
  const int slot = row - 1 + PanelList::PAGE_SIZE * panel.bagPage;
  return slot >= 0 && slot < slotCount() ? Char::getOwnChar().boxItems[slot] : nullptr;
}
}  // namespace

int BoxPage::rows() const { return paged_rows::rowsOfPage(slotCount(), panel.bagPage); }

int BoxPage::pages() const { return paged_rows::pageCount(slotCount()); }

bool BoxPage::usesSideKeys() const { return paged_rows::usesSideKeys(panel); }

void BoxPage::updateKeys() {
  panel.updateList();
  paged_rows::updateKeys(panel);
}

PanelPage::Action BoxPage::choice(int row) {
  if (row == 0) return paged_rows::choice(panel);
  return item_commands::withItem(itemOfRow(panel, row), [this](const ItemPtr& item) {
    const TextTable& texts = TextTable::instance();
    std::vector<CommandPtr> commands = {item_commands::move(texts.takeOut, ItemMove::BOX_TO_BAG, item)};
    if (PanelLists::instance().boxItemsUsable) {
      commands.push_back(item_commands::use(texts.captionUse, ItemStore::BOX, item));
      commands.push_back(item_commands::drop(texts.takeOff, ItemStore::BOX, item));
    }
    panel.showItemMenu(item, std::move(commands));
  });
}

void BoxPage::paint(Canvas& g) {
  paged_rows::paintSelector(g, panel);
  const ItemRowPainter painter(g, panel);
  paintRows(
      g, [&](int row, int y) { painter.paint(itemOfRow(panel, row), row, y, {.startsWithStars = true}); }, 1);
}

void BoxPage::paintHeader(Canvas& g) {
  const TextTable& texts = TextTable::instance();
  const PanelHeader header(panel, g);
  header.picture(BOX_PICTURE);
  header.title(texts.storageBox);
  // Empty slots are null entries: 20 slots with 5 nulls read 15/20.
  const auto used = slotCount() - std::ranges::count(Char::getOwnChar().boxItems, nullptr);
  header.line(
      1, texts.used + ": " + std::to_string(used) + "/" + std::to_string(slotCount()) + " " + texts.slotWord);
}
