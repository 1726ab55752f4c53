// Shops, and questions about single items.

#include <algorithm>
#include <string>
#include <vector>

#include "dispatch/handlers.h"
#include "dispatch/read_items.h"
#include "net/item_step.h"
#include "net/market_step.h"
#include "net/session/message.h"
#include "net/session/server_profile.h"
#include "panel/caption.h"
#include "panel/panel_screen.h"
#include "panel/shop.h"
#include "texts/text_table.h"
#include "ui/game_canvas.h"
#include "world/char/own_char.h"
#include "world/item/item.h"

namespace {

constexpr int NOTHING = -1;

void readPreview(ByteReader& in, Item& item) {
  // Without a 1 here no looks follow, and the four shorts mustn't be read.
  if (in.readByte() != 1) return;
  const int head = in.readShort(), body = in.readShort(), leg = in.readShort(), back = in.readShort();
  item.preview = {head, body, leg, back};
}

// Reads the 16 bytes that a market item has in both formats, the one of readShopItem and the one
// of readListedItem.
void readListing(ByteReader& in, Item& item) {
  item.listingId = in.readShort();
  item.priceGold = in.readInt();
  item.priceGems = in.readInt();
  item.listingState = in.readByte();
  item.quantity = in.readInt();
  item.consignMark = in.readByte();
}

// What an item costs depends on the shop.
void readPrice(ByteReader& in, int kind, Item& item) {
  // The kind decides how many bytes are taken, for instance 8 for TEACHING and 6 for BARTER. For
  // another kind nothing is read, and the options have to follow the template id directly.
  switch (kind) {
    case ShopKind::TEACHING:
      item.pricePotential = in.readLong();
      break;
    case ShopKind::MARKET:
      readListing(in, item);
      break;
    case ShopKind::BARTER:
      item.paidWithItem = true;
      item.priceItemId = in.readShort();
      item.priceItemCount = in.readInt();
      break;
    case ShopKind::GIFTS:
      item.extraText = in.readUTF();
      break;
    case ShopKind::PLAIN:
    case ShopKind::STACKS:
      item.priceGold = in.readInt();
      item.priceGems = in.readInt();
      // STACKS is PLAIN with a third int, so it shares the two prices and adds the quantity.
      if (kind == ShopKind::STACKS) item.quantity = in.readInt();
      break;
  }
}

ItemPtr readShopItem(ByteReader& in, int kind) {
  const int templateId = in.readShort();
  if (templateId == NOTHING) return nullptr;
  auto item = makeItem(templateId);
  readPrice(in, kind, *item);
  item->options.resize(in.checkedCount(in.readUnsignedByte(), 8));
  for (auto& option : item->options) {
    const int id = in.readInt(), param = in.readInt();
    // The vector already has its full length, so an id of -1 leaves a default option at that
    // position.
    if (id != NOTHING) option = ItemStat(id, param);
  }
  item->refreshCompareValue();
  item->isNew = in.readByte() != 0;
  readPreview(in, *item);
  // The name is in the message under these two conditions only. Reading it at another time would
  // eat into the next item.
  if (kind == ShopKind::MARKET && ServerProfile::ITEM_NOTE_FLAG) item->sellerName = in.readUTF();
  return item;
}

// Differs from readShopItem in two ways: the options come in the short form, and there is no byte
// for isNew.
ItemPtr readListedItem(ByteReader& in) {
  const int templateId = in.readShort();
  if (templateId == NOTHING) return nullptr;
  auto item = makeItem(templateId);
  readListing(in, *item);
  item->options = readOptionPairs(in, in.readByte());
  item->refreshCompareValue();
  readPreview(in, *item);
  if (ServerProfile::ITEM_NOTE_FLAG) item->sellerName = in.readUTF();
  return item;
}

Shop readShop(ByteReader& in, PanelScreen::Captions& captions) {
  Shop shop;
  // Has to be known before the tabs, since it decides whether they carry a page count and how
  // their items are laid out.
  shop.kind = in.readByte();
  const size_t count = in.checkedCount(in.readUnsignedByte(), 3);
  for (size_t i = 0; i < count; i++) {
    captions.push_back(splitCaption(in.readUTF()));
    // pages grows together with goods in a market and stays empty in other shops. onShopPage
    // relies on that: its one check against pages covers the index into goods as well.
    if (shop.kind == ShopKind::MARKET) shop.pages.push_back({in.readUnsignedByte()});
    // Makes a list of that many null pointers, which the loop then fills.
    auto& items = shop.goods.emplace_back(in.checkedCount(in.readUnsignedByte(), 2));
    for (auto& item : items) item = readShopItem(in, shop.kind);
  }
  return shop;
}

// What the player is about to offer stays the same thing while it is asked about.
void keepUnoffered(const std::vector<ItemPtr>& before, std::vector<ItemPtr>& items) {
  // Looks for the old object of each item still in the bag and puts it into the new list, filled
  // with the new data. Pointers that others hold to it thus go on showing the current item.
  for (ItemPtr& item : items) {
    if (!item || item->listingState != OfferState::IN_BAG) continue;
    const auto known = std::ranges::find_if(before, [&](const ItemPtr& other) {
      return other && other->listingState == OfferState::IN_BAG && other->listingId == item->listingId &&
             other->templateId() == item->templateId();
    });
    if (known == before.end()) continue;
    **known = *item;
    // Must come after the contents have been copied. The other way round the old object would be
    // copied onto itself and the new data lost.
    item = *known;
  }
}

}  // namespace

void onShopOpen(Message& message) {
  PanelScreen::Captions captions;
  Shop& shop = Shop::instance();
  shop = readShop(message.reader(), captions);
  const auto& texts = TextTable::instance();
  shop.greeting = shop.kind == ShopKind::TEACHING ? texts.learnGreeting : texts.shopGreeting;
  const bool isMarket = shop.kind == ShopKind::MARKET;
  if (!isMarket) {
    captions.push_back({texts.tabBag.begin(), texts.tabBag.end()});
  } else if (captions.size() > MarketStep::OWN_TAB) {
    // The condition makes sure that this can only shorten the list; with fewer captions resize
    // would add blank tabs.
    captions.resize(MarketStep::OWN_TAB + 1);
  }
  auto& panel = PanelScreen::instance();
  const auto page = isMarket ? PanelScreen::TYPE_MARKET : PanelScreen::TYPE_SHOP;
  // The captions have to be in the table before the panel is shown.
  panel.tabTable[page] = std::move(captions);
  panel.showForServer(page);
}

// One page of a tab of the consignment shop.
void onShopPage(Message& message) {
  ByteReader& in = message.reader();
  const size_t tab = in.readUnsignedByte();
  const int pageCount = in.readByte(), page = in.readByte();
  std::vector<ItemPtr> items(in.checkedCount(in.readUnsignedByte(), 2));
  for (auto& item : items) item = readListedItem(in);

  Shop& shop = Shop::instance();
  // In a shop without pages this ends the matter for any tab, as pages is empty there.
  if (tab >= shop.pages.size()) return;
  // Has to be worked out before the next line overwrites the page shown.
  const bool isSamePage = shop.pages[tab].shown == page;
  shop.pages[tab] = {pageCount, page};
  // Needs the old goods, so it runs before they are replaced.
  keepUnoffered(shop.goods[tab], items);
  shop.goods[tab] = std::move(items);
  shop.greeting = TextTable::instance().shopGreeting;
  auto& panel = PanelScreen::instance();
  const bool isSeen =
      panel.isShown && panel.type == PanelScreen::TYPE_MARKET && panel.tab == static_cast<int>(tab);
  // A renewed page keeps the scroll position and the row; only a change of page that the player is
  // looking at starts at the top.
  if (!isSeen || isSamePage) return;
  panel.scrollY = panel.scrollTarget = 0;
  panel.resetRow();
}

void onUseItem(Message& message) {
  ByteReader& in = message.reader();
  const int step = in.readByte(), place = in.readByte(), index = in.readByte();
  const std::string question = in.readUTF();
  GameCanvas::instance().endDlg();
  // The values are captured by copy, since the answer comes after this function and its locals are
  // gone.
  GameCanvas::instance().startYesNoDlg(question, [=] {
    GameCanvas::instance().endDlg();
    // USE becomes SURELY_USE, and any other step is taken as SURELY_DROP.
    Char::getOwnChar().useItem(step == ItemStep::USE ? ItemStep::SURELY_USE : ItemStep::SURELY_DROP, place,
                               index);
  });
}

// New details of one thing that the player wears or carries.
void onItemDetail(Message& message) {
  ByteReader& in = message.reader();
  const int place = in.readByte(), index = in.readByte(), templateId = in.readShort();
  // Changes nothing; in particular it doesn't empty the slot.
  if (templateId == NOTHING) return;
  const int quantity = in.readInt();
  in.readUTF();
  in.readUTF();
  auto options = readOptionPairs(in, in.readByte());

  const ItemPtr item = Char::getOwnChar().itemAt(place, index);
  if (!item || (place != ItemStore::WORN && place != ItemStore::BAG)) return;
  item->tmpl = ItemTemplateTable::get(templateId);
  item->quantity = quantity;
  // An empty list, which a count of 0 or below gives, leaves the item's options as they are.
  if (!options.empty()) item->options = std::move(options);
}
