// What the player wears, carries and has stored.

#include "dispatch/bags.h"

#include "base/bad_input.h"
#include "base/game_util.h"
#include "dispatch/handlers.h"
#include "dispatch/read_items.h"
#include "net/item_id.h"
#include "net/item_type.h"
#include "net/session/message.h"
#include "panel/panel_lists.h"
#include "panel/panel_screen.h"
#include "world/char/own_char.h"
#include "world/item/item.h"
#include "world/item/renew_items.h"

namespace {

enum ListAction { WholeList = 0, OpenBox = 1, OneSlot = 2 };

void compareWithWorn(const std::vector<ItemPtr>& items) {
  for (const auto& item : items) {
    if (item && !item->options.empty()) item->refreshCompareValue();
  }
}

int countOf(const std::vector<ItemPtr>& items, bool (*isMeant)(const Item&)) {
  int64_t count = 0;
  for (const ItemPtr& item : items) count += item && isMeant(*item) ? item->quantity : 0;
  return GameUtil::toInt(count);
}

// What the player can pay with in some shops.
void countGoldBars() {
  OwnChar& me = Char::getOwnChar();
  me.purse.goldBars =
      countOf(me.bagItems, [](const Item& item) { return item.templateId() == ItemId::GOLD_BAR; });
}

// Changes the quantity in one slot, and gives the difference. Nothing is left of an item without any.
int changeQuantity(ByteReader& in, std::vector<ItemPtr>& items, bool& wasBean) {
  const int slot = in.readByte(), quantity = in.readInt();
  if (slot < 0 || static_cast<size_t>(slot) >= items.size() || !items[slot]) throw BadInput("an empty slot");
  Item& item = *items[slot];
  const int change = GameUtil::toInt(int64_t{quantity} - item.quantity);
  wasBean = item.isType(ItemType::BEAN);
  item.quantity = quantity;
  if (quantity == 0) items[slot].reset();
  return change;
}

}  // namespace

void fillBag(std::vector<ItemPtr> items) {
  Char::getOwnChar().beanCount = countOf(items, [](const Item& item) { return item.isType(ItemType::BEAN); });
  compareWithWorn(items);
  renewItems(Char::getOwnChar().bagItems, std::move(items));
  countGoldBars();
}

void fillBox(std::vector<ItemPtr> items) {
  compareWithWorn(items);
  renewItems(Char::getOwnChar().boxItems, std::move(items));
}

void onBodyList(Message& message) {
  ByteReader& in = message.reader();
  if (in.readByte() != WholeList) return;
  const int head = in.readShort();
  Char::getOwnChar().wear(head, readItems(in, in.readUnsignedByte()));
}

void onBagList(Message& message) {
  ByteReader& in = message.reader();
  const int action = in.readByte();
  if (action == WholeList) fillBag(readItems(in, in.readUnsignedByte()));
  if (action != OneSlot) return;
  bool wasBean = false;
  const int change = changeQuantity(in, Char::getOwnChar().bagItems, wasBean);
  countGoldBars();
  // A harvest counts when the list comes.
  int& beans = Char::getOwnChar().beanCount;
  if (wasBean && change < 0) beans = GameUtil::toInt(int64_t{beans} + change);
}

void onBoxList(Message& message) {
  ByteReader& in = message.reader();
  const int action = in.readByte();
  if (action == WholeList) fillBox(readItems(in, in.readUnsignedByte()));
  if (action == OpenBox) {
    PanelLists::instance().boxItemsUsable = in.available() > 0 && in.readByte() == 1;
    PanelScreen::instance().showForServer(PanelScreen::TYPE_BOX);
  }
  bool ignored = false;
  if (action == OneSlot) changeQuantity(in, Char::getOwnChar().boxItems, ignored);
}
