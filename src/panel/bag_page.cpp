/*
 * Shows worn items and the bag as one continuous list, worn ones first, and builds the menu for a
 * chosen item. The list is either split into pages, with a selector in row 0, or, as a grid, shown
 * whole with the bag part drawn as cells. Painting and choosing both go from row to place to item
 * through `placeOf` and `itemOf`, so they agree on what a row means. The menu depends on two
 * panels: the one that holds this page, and the main one, which may be another.
 */
#include "panel/bag_page.h"

#include <algorithm>

#include "automation/item_use.h"
#include "automation/mod_actions.h"
#include "automation/mod_settings.h"
#include "base/client.h"
#include "graphics/canvas.h"
#include "net/item_step.h"
#include "net/option_id.h"
#include "panel/combine_page.h"
#include "panel/item_commands.h"
#include "panel/paged_rows.h"
#include "panel/paint/item_row_painter.h"
#include "panel/paint/panel_header.h"
#include "panel/panel_lists.h"
#include "panel/panel_screen.h"
#include "panel/trade_page.h"
#include "texts/mod_texts.h"
#include "texts/text_table.h"
#include "ui/command.h"
#include "ui/game_canvas.h"
#include "world/char/own_char.h"
#include "world/item/item.h"

namespace {
int wornCount() { return static_cast<int>(Char::getOwnChar().bodyItems.size()); }
int bagCount() { return static_cast<int>(Char::getOwnChar().bagItems.size()); }
const PanelScreen& mainPanel() { return PanelScreen::instance(); }
}  // namespace

// The grid is for looking through the bag itself, not for lists that share their tab with others.
bool BagPage::isGrid() const {
  // A page held by any other panel type stays a paged list, whatever the setting says.
  const bool isBag = panel.type == PanelScreen::TYPE_CHARACTER || panel.type == PanelScreen::TYPE_BAG;
  return isBag && !Client::current().isSecond() && ModSettings::instance().gridInventory;
}

void BagPage::opened() { panel.startRows(24, PanelList::Start::restoreOrTop); }

int BagPage::rows() const {
  const int items = wornCount() + bagCount();
  // Without pages a row number is directly a place in the joined list.
  return isGrid() ? items : paged_rows::rowsOfPage(items, panel.bagPage);
}

// Zero pages also means that there is no selector row; `placeOf`, `choice` and `paint` rely on
// this.
int BagPage::pages() const { return isGrid() ? 0 : paged_rows::pageCount(wornCount() + bagCount()); }

int BagPage::placeOf(int row) const {
  // Row 0 is the selector, so row 1 of page 0 is place 0, and row 3 of page 2 is place 2 plus two
  // page sizes.
  return pages() > 0 ? row - 1 + PanelList::PAGE_SIZE * panel.bagPage : row;
}

ItemPtr BagPage::itemOf(int row) const {
  // With 8 worn items, place 7 is the last worn one (`inBag` is -1) and place 10 is number 2 in
  // the bag, counted from 0.
  const int place = placeOf(row), inBag = place - wornCount();
  return inBag < 0 ? Char::getOwnChar().itemAt(ItemStore::WORN, place)
                   : Char::getOwnChar().itemAt(ItemStore::BAG, inBag);
}

// Cells begin right behind the worn items, which remain ordinary rows even in the grid. -1 stands
// for no cells.
int BagPage::firstCell() const { return isGrid() ? wornCount() : -1; }

bool BagPage::usesSideKeys() const {
  return isGrid() ? panel.isCell(panel.selectedRow) : paged_rows::usesSideKeys(panel);
}

void BagPage::updateKeys() {
  panel.updateList();
  paged_rows::updateKeys(panel);
}

PanelPage::Action BagPage::choice(int row) {
  // The selector has no item behind it; `itemOf` would turn row 0 of the first page into place -1.
  if (row == 0 && pages() > 0) return paged_rows::choice(panel);
  return item_commands::withItem(itemOf(row), [this](const ItemPtr& item) {
    const OwnChar& own = Char::getOwnChar();
    if (own.state == CharState::Dead) {
      GameCanvas::instance().startOKDlg(TextTable::instance().cannotWhileExhausted);
      return;
    }
    // Decided by looking for the item among the worn ones, not by its row.
    const bool isWorn = std::ranges::find(own.bodyItems, item) != own.bodyItems.end();
    panel.showItemMenu(item, commandsFor(item, isWorn));
  });
}

// The order of the cases matters: a shop holding this page comes first, then what the main panel
// shows. The cases that return early leave out gifts and the general commands further down.
BagPage::Commands BagPage::commandsFor(const ItemPtr& item, bool isWorn) const {
  const TextTable& texts = TextTable::instance();
  const auto place = isWorn ? ItemStore::WORN : ItemStore::BAG;
  // Equipment is put on by moving it to the worn items; anything else is used where it lies.
  const auto use = [&] {
    return item->isEquipmentType() ? item_commands::move(texts.captionUse, ItemMove::BAG_TO_WORN, item)
                                   : item_commands::use(texts.captionUse, place, item);
  };
  if (panel.type == PanelScreen::TYPE_SHOP) return {item_commands::sell(texts.sellCaption, place, item)};

  // The type of the main panel, which differs from `panel.type` when this page stands beside it.
  const int company = mainPanel().type;
  if (company == PanelScreen::TYPE_BOX) {
    Commands commands;
    if (isWorn) {
      commands = {item_commands::move(texts.putIntoBoxOneLine, ItemMove::WORN_TO_BOX, item)};
    } else {
      commands = {item_commands::move(texts.putIntoBox, ItemMove::BAG_TO_BOX, item), use()};
    }
    if (PanelLists::instance().boxItemsUsable)
      commands.push_back(item_commands::drop(texts.takeOff, place, item));
    return commands;
  }
  // Worn items don't return here or in the next case. They go on to the general part and have to
  // be taken off before they can be offered or combined.
  if (!isWorn && company == PanelScreen::TYPE_TRADE) {
    return {item_commands::withItem(texts.useForTrade, item, TradePage::startOffer)};
  }
  if (!isWorn && company == PanelScreen::TYPE_COMBINE) {
    return {item_commands::withItem(texts.useForCombine, item, CombinePage::putIn)};
  }

  Commands commands;
  if (isWorn) {
    commands = {item_commands::move(texts.takeOut, ItemMove::WORN_TO_BAG, item)};
  } else {
    commands = {use()};
    addGifts(commands, item);
  }
  // Beside a trade or combining, only worn items get this far, and for them taking off remains the
  // one command.
  if (company != PanelScreen::TYPE_TRADE && company != PanelScreen::TYPE_COMBINE) {
    commands.push_back(panel.type == PanelScreen::TYPE_BAG
                           ? item_commands::sell(texts.sellCaption, place, item)
                           : item_commands::drop(texts.takeOff, place, item));
  }
  return commands;
}

// To the disciple and the partner. Beside the panel of one of them, what can't be worn goes to that one
// alone. Without such a panel, what the automation can use is offered to the automation alone.
void BagPage::addGifts(Commands& commands, const ItemPtr& item) const {
  const OwnChar& own = Char::getOwnChar();
  const bool isWearable = item->isEquipmentType(), isBeside = panel.type == PanelScreen::TYPE_BAG;
  // Equipment passes for both receivers. Other things in a page of TYPE_BAG pass only for the type
  // the main panel has, so beside a panel of neither kind they get no gift command.
  const auto fits = [&](int type) { return isWearable || !isBeside || mainPanel().type == type; };
  if (!isWearable && !isBeside && ItemUse::isAutoItemCandidate(*item)) {
    const bool isListed = ItemRowPainter::isAutoItem(*item);
    // The state is captured with the command, so that it does what its caption announced even if
    // the list has changed in the meantime.
    commands.push_back(std::make_shared<Command>(
        isListed ? ModTexts::REMOVE_FROM_AUTO_ITEM : ModTexts::ADD_TO_AUTO_ITEM,
        [item, isListed] { ModActions::instance().toggleAutoItem(*item, !isListed); }));
    return;
  }
  if (own.hasDisciple && fits(PanelScreen::TYPE_DISCIPLE)) {
    commands.push_back(
        item_commands::move(TextTable::instance().giveToDisciple, ItemMove::BAG_TO_DISCIPLE, item));
  }
  if (own.hasPartner && fits(PanelScreen::TYPE_PARTNER)) {
    commands.push_back(item_commands::move(ModTexts::GIVE_TO_PARTNER, ItemMove::BAG_TO_PARTNER, item));
  }
}

void BagPage::paint(Canvas& g) {
  if (pages() > 0) paged_rows::paintSelector(g, panel);
  const ItemRowPainter painter(g, panel);
  // Skips the selector, which has been painted above and has no item.
  const int firstRow = pages() > 0 ? 1 : 0;
  paintRows(
      g,
      [&](int row, int y) {
        // Cells share lines on the screen, so `paintCells` draws them in a pass of its own.
        if (panel.isCell(row)) return;
        // Compares the place, not the row, since on later pages the two are far apart.
        const auto ground = placeOf(row) < wornCount() ? ItemRowLook::DARK : ItemRowLook::LIGHT;
        if (isGrid()) {
          painter.paintWorn(itemOf(row), row, y);
        } else {
          painter.paint(itemOf(row), row, y, {.ground = ground, .mostOptions = 2, .marksUsed = true});
        }
      },
      firstRow);
  if (isGrid()) paintCells(g);
}

void BagPage::paintCells(Canvas& g) const {
  const ItemRowPainter painter(g, panel);
  startList(g);
  const int first = firstCell(), count = rows();
  for (int row = first; row < count; row++) {
    if (!isInSight(row)) continue;
    // The column follows from the number within the cells: with 8 worn items, row 10 is cell 2.
    const int x = panel.contentX + PanelList::cellX(row - first), y = rowY(row), h = panel.rowHeight;
    const ItemPtr item = itemOf(row);
    // Without an item or its template, the cell still gets its ground and, if selected, its frame.
    const bool isKnown = item && item->tmpl;
    g.setColor(isKnown && ItemRowPainter::isAutoItem(*item) ? 0xff1cff : 0xa18e73);
    g.fillRect(x, y, PanelList::CELL_WIDTH, h);
    if (isKnown) {
      if (const auto level = item->optionValue(OptionId::UPGRADE))
        Item::paintUpgradeGlow(g, x + 18, y + 12, *level);
      painter.paintIcon(*item, x, y, PanelList::CELL_WIDTH, h, true);
    }
    g.setColor(0xff0000);
    // Drawn last, so that neither glow nor icon covers the frame.
    if (row == panel.selectedRow) g.drawRect(x, y, PanelList::CELL_WIDTH - 1, h - 1);
  }
  endList(g);
}

void BagPage::paintHeader(Canvas& g) {
  const OwnChar& own = Char::getOwnChar();
  const PanelHeader header(panel, g);
  header.portrait(own);
  // Goes by the panel that holds the page, not by the main one beside it.
  if (panel.type == PanelScreen::TYPE_TRADE) {
    header.tradeHints();
  } else if (panel.type == PanelScreen::TYPE_BAG || panel.type == PanelScreen::TYPE_SHOP ||
             panel.type == PanelScreen::TYPE_COMBINE) {
    header.name(own);
  } else {
    header.ownStats();
  }
}
