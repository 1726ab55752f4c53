/*
 * Turns the item records of a message into Item objects. readItems walks a counted list and lets
 * readItem decode the entries, which gets the template through makeItem and the options through
 * readOptions; readOptionPairs decodes a narrower option format by itself. They all move the same
 * reader forward, so fields have to be taken in the order in which they were written.
 */
#include "dispatch/read_items.h"

#include "base/byte_reader.h"
#include "world/item/item.h"

namespace {

constexpr int NOTHING = -1;

std::vector<ItemStat> readOptions(ByteReader& in, int64_t count) {
  std::vector<ItemStat> options(in.checkedCount(count, 8));
  for (auto& option : options) {
    const int id = in.readInt(), param = in.readInt();
    // Both ints are consumed first. An id of -1 leaves a default option, so the others keep their
    // positions.
    if (id != NOTHING) option = ItemStat(id, param);
  }
  return options;
}

ItemPtr readItem(ByteReader& in, OptionCount optionCount) {
  const int templateId = in.readShort();
  // An empty slot is just these two bytes, hence the 2 in readItems.
  if (templateId == NOTHING) return nullptr;
  auto item = makeItem(templateId);
  item->quantity = in.readInt();
  in.readUTF();  // the texts that an item shows are made from its kind and its options
  in.readUTF();
  item->options = readOptions(in, optionCount == OptionCount::Signed ? in.readByte() : in.readUnsignedByte());
  return item;
}

}  // namespace

ItemPtr makeItem(int templateId) {
  auto item = std::make_shared<Item>();
  item->tmpl = ItemTemplateTable::get(templateId);
  return item;
}

std::vector<ItemPtr> readItems(ByteReader& in, int64_t count, OptionCount optionCount) {
  std::vector<ItemPtr> items(in.checkedCount(count, 2));
  for (size_t i = 0; i < items.size(); i++) {
    items[i] = readItem(in, optionCount);
    // Empty slots count too: after a null at index 0 the next item gets slot 1.
    if (items[i]) items[i]->slot = static_cast<int>(i);
  }
  return items;
}

std::vector<ItemStat> readOptionPairs(ByteReader& in, int64_t count) {
  std::vector<ItemStat> options;
  // Callers pass a signed byte, so a count of -1 is taken as no options. A pair takes 3 bytes, one
  // for the id and two for the value.
  for (size_t left = in.checkedCount(std::max<int64_t>(count, 0), 3); left > 0; left--) {
    const int id = in.readUnsignedByte();
    options.emplace_back(id, in.readUnsignedShort());
  }
  return options;
}
