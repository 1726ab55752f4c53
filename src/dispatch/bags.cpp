// What the player wears, carries and has stored.

#include "dispatch/bags.h"

#include "base/bad_input.h"
#include "dispatch/handlers.h"
#include "dispatch/read_items.h"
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
    // Empty slots are null, and an item without options has nothing to compare.
    if (item && !item->options.empty()) item->refreshCompareValue();
  }
}

// Of one slot. Nothing is left of an item without any.
void changeQuantity(ByteReader& in, std::vector<ItemPtr>& items) {
  const int slot = in.readByte(), quantity = in.readInt();
  // The slot comes from the server as a signed byte, so both ends are checked before the list is
  // touched.
  if (slot < 0 || static_cast<size_t>(slot) >= items.size() || !items[slot]) throw BadInput("an empty slot");
  items[slot]->quantity = quantity;
  // The slot is emptied but not erased, so the items behind it keep their indexes.
  if (quantity == 0) items[slot].reset();
}

}  // namespace

void fillBag(std::vector<ItemPtr> items) {
  // The compare values are refreshed while the items are still here; the next line moves the list
  // away.
  compareWithWorn(items);
  renewItems(Char::getOwnChar().bagItems, std::move(items));
}

void fillBox(std::vector<ItemPtr> items) {
  compareWithWorn(items);
  renewItems(Char::getOwnChar().boxItems, std::move(items));
}

void onBodyList(Message& message) {
  ByteReader& in = message.reader();
  if (in.readByte() != WholeList) return;
  // The head stands before the items in the message, so it gets a statement of its own; within one
  // call the order of the two reads would be open.
  const int head = in.readShort();
  Char::getOwnChar().wear(head, readItems(in, in.readUnsignedByte()));
}

void onBagList(Message& message) {
  ByteReader& in = message.reader();
  const int action = in.readByte();
  if (action == WholeList) fillBag(readItems(in, in.readUnsignedByte()));
  if (action == OneSlot) changeQuantity(in, Char::getOwnChar().bagItems);
}

void onBoxList(Message& message) {
  ByteReader& in = message.reader();
  const int action = in.readByte();
  if (action == WholeList) fillBox(readItems(in, in.readUnsignedByte()));
  if (action == OpenBox) {
    // The flag may be left out, and then the items count as not usable. It is set before the panel
    // opens.
    PanelLists::instance().boxItemsUsable = in.available() > 0 && in.readByte() == 1;
    PanelScreen::instance().showForServer(PanelScreen::TYPE_BOX);
  }
  if (action == OneSlot) changeQuantity(in, Char::getOwnChar().boxItems);
}
