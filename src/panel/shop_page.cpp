/*
 * Shows the goods of shops, of the player market and of the own offers, and turns a chosen row
 * into the commands that buy, take, offer or collect. The goods lie in Shop by tab; items() picks
 * the list that belongs to the panel's type and tab, and the other methods go through it. Requests
 * name a ware in three ways: by template id in plain shops, by row for gifts and stacks, and by
 * listing id on the market. After a request by row, choices are blocked until a new list has come
 * or a short time has passed. Market tabs with several pages are turned by pulling the list beyond
 * its ends.
 */
#include "panel/shop_page.h"

#include "automation/item_use.h"
#include "automation/mod_settings.h"
#include "base/client.h"
#include "base/clock.h"
#include "graphics/canvas.h"
#include "graphics/small_image_table.h"
#include "graphics/text_font.h"
#include "net/market_step.h"
#include "net/option_id.h"
#include "net/requests/request_service.h"
#include "net/shop_kind.h"
#include "panel/item_commands.h"
#include "panel/paint/item_row_painter.h"
#include "panel/paint/panel_header.h"
#include "panel/panel_prompts.h"
#include "panel/panel_screen.h"
#include "panel/shop.h"
#include "texts/amounts.h"
#include "texts/mod_texts.h"
#include "texts/text_table.h"
#include "ui/chat_text_field.h"
#include "ui/command.h"
#include "ui/game_canvas.h"
#include "world/char/own_char.h"
#include "world/item/item.h"
#include "world/npc/npc_char.h"

namespace {
// Differs from 0: in a shop, 0 for both gold and gems means that the ware is free or costs
// potential.
constexpr int NOT_SOLD = -1;  // for this money

// Here the last part names the ware by its template id, so it stays right when the rows move.
CommandPtr request(const std::string& caption, int way, int what) {
  return std::make_shared<Command>(caption,
                                   [way, what] { RequestService::instance().shopItem(way, what, 0); });
}

// The server knows gifts and stacks by their place in the list. When one has been taken the others move up,
// so the player can choose no other until the new list has come.
Command::Action rowRequest(int way, const ItemPtr& item, int row) {
  return item_commands::withItem(item, [way, row](const ItemPtr&) {
    // This mark makes isListOutdated() true and so blocks further choices. It is set when the
    // request is sent, not when the menu opens.
    Shop::instance().rowAskedAt = Clock::currentTimeMillis();
    RequestService::instance().shopItem(way, row, 0);
  });
}

CommandPtr requestRow(const std::string& caption, int way, const ItemPtr& item, int row) {
  return std::make_shared<Command>(caption, rowRequest(way, item, row));
}

CommandPtr deleteGift(const ItemPtr& item, int row) {
  // The row is marked as asked inside deleteIt. A player who declines the question has therefore
  // not blocked the list.
  const auto ask = [name = ItemUse::nameOf(item), deleteIt = rowRequest(Purchase::DELETE_GIFT, item, row)] {
    GameCanvas::instance().askToDelete(name, deleteIt);
  };
  return std::make_shared<Command>(TextTable::instance().captionDelete, ask);
}

// The wait ends after two seconds even if no new list comes; otherwise one lost answer would block
// the shop for good. Asked at 10000, a choice at 11500 is refused and one at 12500 is accepted. A
// mark of 0 lies so far back that nothing is blocked.
bool isListOutdated() {
  constexpr int patience = 2000;
  return !Clock::hasElapsed(Shop::instance().rowAskedAt, patience);
}

CommandPtr listing(const std::string& caption, const Item& item, int step, int currency = -1,
                   int price = -1) {
  // Copies the listing id and keeps no hold on the item, which may be gone when the command runs.
  // Steps that concern no price leave currency and price at -1.
  return std::make_shared<Command>(caption, [=, id = item.listingId] {
    RequestService::instance().consignment(step, id, currency, price, -1);
  });
}

void askHowMany(const ItemPtr& item) {
  // A second client gets no question and buys 20 at once. The caption chosen in buyCommands()
  // follows the same test, and the two must change together.
  if (Client::current().isSecond()) return ModSettings::instance().setAutoBuy(item, "20");
  PanelScreen::instance().hide();
  ChatTextField::instance().ask(
      {"Nhập số lượng mua", TextTable::instance().quantityRange, InputField::INPUT_NUMERIC, 10},
      [item](const std::string& text) { ModSettings::instance().setAutoBuy(item, text); });
}
}  // namespace

// Everything except the plain shop counts as market, the panel beside it included.
bool ShopPage::isMarket() const { return panel.type != PanelScreen::TYPE_SHOP; }

// The side panel shows the own offers whatever its tab; the market panel does so on one tab.
bool ShopPage::isOwnOffers() const {
  return panel.type == PanelScreen::TYPE_SHOP_SIDE ||
         (panel.type == PanelScreen::TYPE_MARKET && panel.tab == MarketStep::OWN_TAB);
}

// Also checks that the tab has an entry in pages. passEnd() and pageText() index that list without
// a check of their own and rely on a true answer from here.
bool ShopPage::bringsMore() const {
  const auto& pages = Shop::instance().pages;
  return panel.type == PanelScreen::TYPE_MARKET && panel.tab < static_cast<int>(pages.size()) &&
         pages[panel.tab].count > 1;
}

const std::vector<ItemPtr>& ShopPage::items() const {
  // Gives callers something to refer to when the tab has no list yet, so they get an empty list
  // and no dangling reference.
  static const std::vector<ItemPtr> none;
  const auto& lists = Shop::instance().goods;
  // As an unsigned number, a tab below zero becomes huge and ends at the empty list too.
  const size_t list = isOwnOffers() ? MarketStep::OWN_TAB : panel.tab;
  return list < lists.size() ? lists[list] : none;
}

int ShopPage::rows() const { return static_cast<int>(items().size()); }

void ShopPage::update() {
  const int pull = panel.takePull();
  if (pull != 0) passEnd(pull);
}

bool ShopPage::passEnd(int direction) {
  if (!bringsMore()) return false;
  const auto [count, shown] = Shop::instance().pages[panel.tab];
  // Pages count from 0 and go round. Of 5 pages, -1 from page 0 gives (0 - 1 + 5) % 5 = 4, and +1
  // from page 4 gives 0. Without adding count, the first case would stay negative in C++.
  const int page = (shown + direction + count) % count;
  // This just asks for the page; the page number and the goods remain as they are until something
  // else updates Shop.
  RequestService::instance().consignment(MarketStep::TURN_PAGE, -1, panel.tab, page, -1);
  return true;
}

PanelPage::Action ShopPage::choice(int row) {
  // No action at all while the list is outdated: the row might already mean another item for the
  // server.
  if (isListOutdated()) return nullptr;
  return item_commands::withItem(items()[row], [this, row](const ItemPtr& item) {
    panel.showItemMenu(item, isOwnOffers() ? offerCommands(item) : buyCommands(item, row));
  });
}

// The state of the offer decides: what is still in the bag can be offered, what is on sale can be
// withdrawn or moved to the top, and what is sold yields its money. Other states give an empty
// menu.
ShopPage::Commands ShopPage::offerCommands(const ItemPtr& item) const {
  const TextTable& texts = TextTable::instance();
  switch (item->listingState) {
    case OfferState::IN_BAG: {
      const bool forGems = item->hasOption(OptionId::SOLD_FOR_GEMS);
      return {item_commands::withItem(
          forGems ? texts.consignForGems : texts.consignForGold, item,
          [forGems](const ItemPtr& thing) { PanelPrompts::instance().consign(thing, forGems); })};
    }
    case OfferState::ON_SALE:
      return {listing(texts.cancelConsign, *item, MarketStep::CANCEL),
              listing(texts.toTop, *item, MarketStep::TO_TOP)};
    case OfferState::SOLD:
      return {listing(texts.receiveMoney, *item, MarketStep::COLLECT)};
    default:
      return {};
  }
}

// The order of the cases matters. Wares paid with an item and gifts may have no price in gold or
// gems, so they must be dealt with before the test that takes two zeros for a free ware or one
// that costs potential.
ShopPage::Commands ShopPage::buyCommands(const ItemPtr& item, int row) const {
  const TextTable& texts = TextTable::instance();
  const int gold = item->priceGold, gems = item->priceGems, kind = item->templateId();
  const auto price = [&](int64_t amount, const std::string& money) {
    return texts.buyWith + "\n" + fineMoney(amount) + (money.empty() ? "" : "\n" + money);
  };
  const auto buyMany = [&] {
    const bool asks = !Client::current().isSecond();
    return item_commands::withItem(asks ? ModTexts::BUY_MANY : ModTexts::BUY_TWENTY, item, askHowMany);
  };
  if (item->paidWithItem) {
    // A ware paid with an item but without a valid count can't be bought, so it gets no commands.
    if (item->priceItemCount <= 0) return {};
    return {request(price(item->priceItemCount, ""), Purchase::AT_ITS_PRICE, kind), buyMany()};
  }
  if (Shop::instance().kind == ShopKind::GIFTS) {
    return {requestRow(texts.receiveWord, Purchase::TAKE_GIFT, item, row), deleteGift(item, row),
            requestRow(texts.receiveAll, Purchase::TAKE_ALL_GIFTS, item, row)};
  }
  if (gold == 0 && gems == 0) {
    if (item->pricePotential == 0)
      return {request(texts.receiveWord + "\n" + texts.freeWord, Purchase::FOR_GOLD, kind)};
    return {request(texts.learnWith + "\n" + shortMoney(item->pricePotential) + " \n" + texts.potentialWord,
                    Purchase::AT_ITS_PRICE, kind)};
  }
  Commands commands;
  if (isMarket()) {
    // An offer can be sold for gold bars, for gems or for both, with one command for each. The
    // currency is sent as 0 for gold bars and 1 for gems, along with the price that the player
    // saw. Prices of 3 and -1 give the first command alone.
    if (gold != NOT_SOLD)
      commands.push_back(listing(price(gold, texts.goldBarWord), *item, MarketStep::BUY, 0, gold));
    if (gems != NOT_SOLD)
      commands.push_back(listing(price(gems, texts.gemWord), *item, MarketStep::BUY, 1, gems));
    return commands;
  }
  const std::string forGold = price(gold, texts.goldWord), forGems = price(gems, texts.gemWord);
  // Stacks are bought by their row, and each purchase blocks the list for a while, so buying many
  // is not offered for them.
  if (Shop::instance().kind == ShopKind::STACKS) {
    if (gold > 0) commands.push_back(requestRow(forGold, Purchase::FOR_GOLD, item, row));
    if (gems > 0) commands.push_back(requestRow(forGems, Purchase::FOR_GEMS, item, row));
    return commands;
  }
  if (gold > 0) commands.push_back(request(forGold, Purchase::FOR_GOLD, kind));
  if (gems > 0) commands.push_back(request(forGems, Purchase::FOR_GEMS, kind));
  commands.push_back(buyMany());
  return commands;
}

void ShopPage::paint(Canvas& g) {
  const TextTable& texts = TextTable::instance();
  // An empty market tab gets a notice and nothing else, not even the pull hint. An empty plain
  // shop is painted without one.
  if (items().empty() && isMarket()) {
    TextFont::smallGray().drawString(g, texts.nothingOnSale, panel.contentX + panel.contentWidth / 2,
                                     panel.contentY + panel.contentHeight / 2 - 10, TextFont::CENTER);
    return;
  }
  if (bringsMore()) paintPullHint(g);
  const ItemRowPainter painter(g, panel);
  paintRows(g, [&](int row, int y) {
    const ItemPtr& item = items()[row];
    const bool isPraised = isMarket() && !isOwnOffers() && item && item->consignMark != 0;
    const bool isSold = isOwnOffers() && item && item->listingState == OfferState::SOLD;
    painter.paint(item, row, y, {.mostOptions = isSold ? 0 : 1, .praised = isPraised});
    // A list may hold empty places. Their row is painted, but there is nothing to read a price
    // from.
    if (!item) return;
    paintPrices(g, *item, row, y);
    // Makes the mark blink: it is visible in ticks 6 to 9 of every ten.
    if (item->isNew && GameCanvas::instance().gameTick % 10 > 5) {
      g.drawImage(PanelScreen::shared().newImage, panel.contentX + 12, y + 19,
                  Canvas::HCENTER | Canvas::VCENTER);
    }
  });
}

std::vector<ShopPage::Price> ShopPage::prices(const Item& item) const {
  const PanelScreen::Shared& images = PanelScreen::shared();
  const OwnChar& own = Char::getOwnChar();
  std::vector<Price> prices;
  // An own offer for gems alone gets the locked gem as its icon, and so has to be caught before
  // the general market case.
  if (isOwnOffers() && item.priceGold == NOT_SOLD && item.priceGems != NOT_SOLD) {
    prices.push_back({images.lockedGemImage, fineMoney(item.priceGems), TextFont::mediumRed()});
  } else if (isMarket()) {
    // Red tells that the player can't afford it: with 3 gold bars, a price of 5 is red. Own offers
    // are not compared, as he doesn't buy them himself.
    const bool poor = !isOwnOffers() && own.goldBarCount() < item.priceGold;
    const bool poorInGems = !isOwnOffers() && own.purse.gems < item.priceGems;
    if (item.priceGold > 0) {
      prices.push_back({images.goldBarImage, fineMoney(item.priceGold),
                        poor ? TextFont::mediumRed() : TextFont::mediumOrange()});
    }
    if (item.priceGems > 0) {
      prices.push_back({images.gemImage, fineMoney(item.priceGems),
                        poorInGems ? TextFont::mediumRed() : TextFont::mediumGreen()});
    }
  } else if (item.pricePotential == 0) {
    if (item.priceGold > 0) {
      prices.push_back({images.moneyImage, shortMoney(item.priceGold), TextFont::mediumOrange()});
    }
    if (item.priceGems > 0) {
      prices.push_back({images.gemImage, shortMoney(item.priceGems), TextFont::mediumGreen()});
    }
  }
  return prices;
}

// At the right end, on a ground of their own that covers the end of a long name.
void ShopPage::paintPrices(Canvas& g, const Item& item, int row, int y) const {
  const TextTable& texts = TextTable::instance();
  constexpr int arrowSpace = 12;
  // With several pages, 12 pixels stay free at the right end, and everything below is placed from
  // this edge.
  const int right = panel.contentX + panel.contentWidth - (bringsMore() ? arrowSpace : 0);
  // Must run before the text of its line, which it would otherwise cover. The two colors have to
  // match the ground of a selected and an unselected row.
  const auto clear = [&](int width, int lineY) {
    g.setColor(row == panel.selectedRow ? 0xf9ff4a : 0xe7dfd2);
    g.fillRect(right - width, lineY, width, 11);
  };
  int lineY = y + 1;
  // Counts on ON_SALE and SOLD being numbered after the state of things still in the bag.
  if (isOwnOffers() && item.listingState >= OfferState::ON_SALE) {
    const std::string& state = item.listingState == OfferState::SOLD ? texts.sold : texts.onSale;
    const TextFont& font =
        item.listingState == OfferState::SOLD ? TextFont::mediumBlue() : TextFont::smallLime();
    clear(font.getWidth(state) + 8, lineY);
    font.drawString(g, state, right - 5, lineY, TextFont::RIGHT);
    // State and prices are stacked 11 pixels apart: for y = 100 the state stands at 101, the first
    // price at 112 and a second one at 123.
    lineY += 11;
  }
  // A price in items replaces the others; the early return keeps gold and gems from being painted
  // below it.
  if (item.priceItemCount > 0) {
    const std::string price = shortMoney(item.priceItemCount);
    clear(TextFont::mediumBlue().getWidth(price) + 20, lineY);
    SmallImageTable::paint(g, item.priceItemId, right - 7, lineY + 6, 0, Canvas::HCENTER | Canvas::VCENTER);
    TextFont::mediumBlue().drawString(g, price, right - 15, lineY, TextFont::RIGHT);
    return;
  }
  for (const Price& price : prices(item)) {
    // The 20 pixels are 15 for the icon at the right and 5 as a margin before the text.
    clear(price.font.getWidth(price.text) + 20, lineY);
    g.drawImage(price.icon, right - 7, lineY + 6, Canvas::HCENTER | Canvas::VCENTER);
    price.font.drawString(g, price.text, right - 15, lineY, TextFont::RIGHT);
    lineY += 11;
  }
}

// Beyond the ends of the list the player pulls the page before or the next one in.
void ShopPage::paintPullHint(Canvas& g) const {
  const TextTable& texts = TextTable::instance();
  const int x = panel.contentX + panel.contentWidth / 2, bottom = panel.contentY + panel.contentHeight;
  // How far the list is pulled beyond its upper and lower end; within the list neither is
  // positive. With a scrollMax of 300, a scrollY of 330 is 30 below and shows the text, while 360
  // is 60 below and shows the spinner.
  const int above = -panel.scrollY, below = panel.scrollY - panel.scrollMax();
  if (above > 50) GameCanvas::instance().paintSpinner(x, panel.contentY + 30, g);
  if (below > 50) GameCanvas::instance().paintSpinner(x, bottom - 30, g);
  if (above > 0 && above <= 50) {
    TextFont::smallGray().drawString(g, texts.pullDownForMore, x, panel.contentY + 15, TextFont::CENTER);
  }
  if (below > 0 && below <= 50) {
    TextFont::smallGray().drawString(g, texts.pullUpForMore, x, bottom - 25, TextFont::CENTER);
  }
}

// To be called just when bringsMore() is true. The shown page counts from 0, the text from 1.
std::string ShopPage::pageText() const {
  const auto [count, shown] = Shop::instance().pages[panel.tab];
  return "Trang " + std::to_string(shown + 1) + "/" + std::to_string(count);
}

void ShopPage::paintHeader(Canvas& g) {
  const TextTable& texts = TextTable::instance();
  const OwnChar& own = Char::getOwnChar();
  const PanelHeader header(panel, g);
  if (panel.type == PanelScreen::TYPE_SHOP_SIDE) {
    header.account(own);
    return;
  }
  // The focused character is held weakly and may have gone; the header then has no picture.
  if (const NpcPtr npc = own.focus.npc.lock()) header.picture(npc->avatarId);
  // The selection may be below 0 when nothing is chosen, or lie beyond a list that has become
  // shorter, so it is checked before it is used as an index.
  const bool isChosen = panel.selectedRow >= 0 && panel.selectedRow < static_cast<int>(items().size());
  const ItemPtr item = isChosen ? items()[panel.selectedRow] : nullptr;
  if (item && item->tmpl) {
    header.title(item->tmpl->name);
    // The line turns yellow when the own power is below what the item requires; it informs and
    // blocks nothing here.
    const bool isStrongEnough = own.power >= item->tmpl->powerRequired;
    header.line(2, texts.requiredPower + " " + shortMoney(item->tmpl->powerRequired),
                isStrongEnough ? TextFont::smallWhite() : TextFont::smallYellow());
  } else {
    header.title(texts.helloWord);
    header.line(1, Shop::instance().greeting);
  }
  // Comes last and on a line of its own, so the page number appears under an item as well as under
  // the greeting.
  if (bringsMore()) header.line(3, pageText());
}
