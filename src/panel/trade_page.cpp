/*
 * Shows either side of a trade and takes the player through it: put things in, lock, and agree
 * once both sides are locked. isOwn() decides which side a panel stands for, and offer() and
 * items() follow it, so the same rows serve both. The things come first, then the money, the lock
 * and the agreement; choice() and paint() count these rows alike and have to change together. The
 * state lies in the shared Trade, which is changed here before the matching TradeStep is sent.
 */
#include "panel/trade_page.h"

#include <algorithm>

#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "net/requests/request_service.h"
#include "net/trade_step.h"
#include "panel/item_commands.h"
#include "panel/paint/item_row_painter.h"
#include "panel/paint/panel_header.h"
#include "panel/panel_prompts.h"
#include "panel/panel_screen.h"
#include "panel/trade.h"
#include "texts/amounts.h"
#include "texts/text_table.h"
#include "ui/command.h"
#include "ui/frame_painter.h"
#include "ui/game_canvas.h"
#include "ui/message_dialog.h"
#include "world/char/own_char.h"
#include "world/item/item.h"

namespace {
constexpr int OWN_TAB = 1;
constexpr int LOCKED_GROUND = 0xd1c9bb;

Trade& trade() { return Trade::instance(); }
}  // namespace

// Type and tab both have to fit; every other panel shows the partner's offer.
bool TradePage::isOwn() const { return panel.type == PanelScreen::TYPE_TRADE && panel.tab == OWN_TAB; }

const Offer& TradePage::offer() const { return isOwn() ? trade().own : trade().partner; }

const std::vector<ItemPtr>& TradePage::items() const { return offer().items; }

// The things, then the money, the lock and the player's agreement.
int TradePage::rows() const { return static_cast<int>(items().size()) + 3; }

PanelPage::Action TradePage::choice(int row) {
  const int count = static_cast<int>(items().size());
  // On a locked own offer the things come here too, with a negative number: row 2 of 4 things
  // becomes -2, which fits no case and yields an empty action.
  if (isOwn() && (row >= count || trade().own.locked)) return choiceBehindThings(row - count);
  if (row >= count) return nullptr;
  // The menu has nothing but a close command, so things can be looked at but not taken out.
  return item_commands::withItem(items()[row], [this](const ItemPtr& item) {
    panel.showItemMenu(item, {std::make_shared<Command>(TextTable::instance().captionClose, nullptr)});
  });
}

// The lock can't be opened again: on a locked offer its row ends the trade.
PanelPage::Action TradePage::choiceBehindThings(int row) {
  const bool isLocked = trade().own.locked;
  // Money can be changed only before the lock. Afterwards row 0 fits none of the cases below and
  // does nothing.
  if (row == 0 && !isLocked) return [] { PanelPrompts::instance().tradeMoney(); };
  if (trade().accepted) return nullptr;
  if (row == 1 && isLocked) return [this] { panel.goBack(); };
  if (row == 1) {
    return [] {
      // Marked at once, without waiting for an answer, so the next paint already shows the locked
      // state.
      trade().own.locked = true;
      RequestService::instance().trade(TradeStep::LOCK);
    };
  }
  // The last row acts only with both locks set, the same condition under which paintAccept() shows
  // its button.
  return row == 2 && isLocked && trade().partner.locked ? askForLastWord : Action();
}

// Asks first and sends the agreement only from the dialog's yes. The locks are read again at that
// moment, because the trade can change while the question is open.
void TradePage::askForLastWord() {
  GameCanvas::instance().startYesNoDlg(TextTable::instance().confirmTrade, [] {
    GameCanvas::instance().endDlg();
    if (!trade().own.locked || !trade().partner.locked) return;  // another trade has begun since
    trade().accepted = true;
    RequestService::instance().trade(TradeStep::AGREE);
    PanelScreen::instance().goBack();
  });
  // Attached once the question has been started. The test reads the panel when it is called, so it
  // tells whether a trade is still going on then.
  GameCanvas::instance().msgDlg->isMeant = [] {
    const PanelScreen& panel = PanelScreen::instance();
    return panel.isTrading();
  };
}

// The panel of the partner's offer closes with that of the own one.
void TradePage::goBack() { panel.isMain() ? panel.slideOut() : PanelScreen::instance().goBack(); }

void TradePage::startOffer(const ItemPtr& item) {
  const TextTable& texts = TextTable::instance();
  GameCanvas& canvas = GameCanvas::instance();
  // Things are compared by slot because the offer holds clones, whose pointers differ from that of
  // the item passed in. This keeps a slot from being offered twice.
  const auto isSame = [&](const ItemPtr& other) { return other->slot == item->slot; };
  if (trade().own.locked) {
    canvas.startOKDlg(texts.unlockBeforeTrade);
  } else if (std::ranges::any_of(trade().own.items, isSame)) {
    canvas.startOKDlg(texts.alreadyHaveItem);
  } else if (item->quantity > 1) {
    PanelPrompts::instance().tradeQuantity(item);
  } else {
    // A single thing goes in with quantity 0, both in the offer and in the request.
    addToOffer(*item, 0);
  }
}

void TradePage::addToOffer(const Item& item, int quantity) {
  // The offer gets its own copy, so setting the quantity below doesn't change the player's item.
  const ItemPtr offered = item.clone();
  offered->options = item.options;
  offered->quantity = quantity;
  trade().own.items.push_back(offered);
  RequestService::instance().trade(TradeStep::PUT_IN, -1, item.slot, quantity);
}

void TradePage::paint(Canvas& g) {
  const ItemRowPainter painter(g, panel);
  const int count = static_cast<int>(items().size());
  const auto ground = trade().own.locked ? ItemRowLook::LOCKED : ItemRowLook::DARK;
  // With 4 things, rows 0 to 3 are things, 4 is the money, 5 the lock and 6 the agreement.
  paintRows(g, [&](int row, int y) {
    if (row < count) {
      painter.paint(items()[row], row, y, {.ground = ground, .startsWithStars = true});
    } else if (row == count) {
      paintMoney(g, row, y);
    } else if (row == count + 1) {
      paintLock(g, row, y);
    } else {
      paintAccept(g, row, y);
    }
  });
}

void TradePage::paintMoney(Canvas& g, int row, int y) const {
  const TextTable& texts = TextTable::instance();
  const int x = panel.contentX, h = panel.rowHeight - 1, icon = ItemRowPainter::ICON_WIDTH;
  const bool selected = row == panel.selectedRow, locked = trade().own.locked;
  // The lock colour comes before the selection, so a locked money row isn't highlighted. The icon
  // cell and the text ground are filled separately, with a gap of 2 pixels between them.
  g.setColor(locked ? LOCKED_GROUND : selected ? 0xf9ff4a : 0xe7dfd2);
  g.fillRect(x + icon + 2, y, panel.contentWidth - icon - 2, h);
  g.setColor(locked ? LOCKED_GROUND : selected ? 0x6f6455 : 0x987b55);
  g.fillRect(x, y, icon, h);
  g.drawImage(PanelScreen::shared().moneyImage, x + icon / 2, y + h / 2, Canvas::HCENTER | Canvas::VCENTER);
  TextFont::smallLime().drawString(g, texts.tradeMoney, x + 41, y);
  TextFont::smallDarkGreen().drawString(g, groupedPoints(offer().money) + " " + texts.goldWord, x + 41,
                                        y + 11);
}

// The partner's side has just a line of text, as its lock can't be operated here. On the own side
// the row offers locking, then cancelling, and goes blank after the agreement, when
// choiceBehindThings() no longer has an action for it.
void TradePage::paintLock(Canvas& g, int row, int y) const {
  const TextTable& texts = TextTable::instance();
  if (!isOwn()) {
    paintState(g, y, trade().partner.locked ? texts.tradeLocked : texts.tradeNotLocked);
  } else if (trade().accepted) {
    paintGround(g, y);
  } else if (trade().own.locked) {
    paintButton(g, row, y, texts.captionCancel, texts.youWord + texts.lockedSuffix);
  } else {
    paintButton(g, row, y, texts.lockWord, texts.youWord + texts.notLockedSuffix);
  }
}

// The last row tells whether the partner has locked. It belongs to the own side; on the partner's
// it stays empty.
void TradePage::paintAccept(Canvas& g, int row, int y) const {
  if (!isOwn()) return;
  const TextTable& texts = TextTable::instance();
  const std::string state =
      texts.partnerWord + (trade().partner.locked ? texts.lockedSuffix : texts.notLockedSuffix);
  if (trade().own.locked && trade().partner.locked) {
    paintButton(g, row, y, texts.captionDone, state);
  } else {
    paintGround(g, y);
    paintState(g, y, state);
  }
}

void TradePage::paintGround(Canvas& g, int y) const {
  g.setColor(0xe7dfd2);
  g.fillRect(panel.contentX, y, panel.contentWidth, panel.rowHeight - 1);
}

void TradePage::paintState(Canvas& g, int y, const std::string& state) const {
  TextFont::smallGray().drawString(g, state, panel.contentX + panel.contentWidth / 2, y + 7,
                                   TextFont::CENTER);
}

void TradePage::paintButton(Canvas& g, int row, int y, const std::string& caption,
                            const std::string& state) const {
  const bool selected = row == panel.selectedRow;
  const int right = panel.contentX + panel.contentWidth;
  // The ground fills the whole row, so it has to be painted before the button and the texts.
  paintGround(g, y);
  g.drawImage(selected ? FramePainter::shared().btnLFocus2Image : FramePainter::shared().btnL2Image,
              right - 5, y + 2, Canvas::RIGHT | Canvas::TOP);
  const TextFont& font = selected ? TextFont::mediumDarkGreen() : TextFont::mediumBrown();
  font.drawString(g, caption, right - 22, y + 7, TextFont::CENTER);
  TextFont::smallGray().drawString(g, state, panel.contentX + 5, y + 7);
}

void TradePage::paintHeader(Canvas& g) {
  const PanelHeader header(panel, g);
  if (isOwn()) {
    header.portrait(Char::getOwnChar());
    header.tradeHints();
  } else if (trade().person) {
    header.account(*trade().person);
  }
}
