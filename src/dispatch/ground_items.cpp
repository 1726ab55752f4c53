// What lies on the ground, and who picks it up.

#include "dispatch/ground_items.h"

#include <algorithm>
#include <string>

#include "base/log_wrapper.h"
#include "dispatch/dispatch_util.h"
#include "dispatch/handlers.h"
#include "dispatch/own_values.h"
#include "engine/utf8.h"
#include "graphics/text_font.h"
#include "net/item_type.h"
#include "net/session/message.h"
#include "sound/sound_cues.h"
#include "texts/text_table.h"
#include "world/char/own_char.h"
#include "world/item/ground_item.h"
#include "world/item/item.h"
#include "world/map_things.h"

namespace {

constexpr int AURA_ITEM_OWNER = -2;  // its ring has a radius
constexpr int LUCKY_COMPANION = 4683;

// Null when no item has this id. The pointer comes back as a copy, so onItemRemove can hand it to
// std::erase without referring to an element that the erasing shifts.
GroundItemPtr findGroundItem(int mapItemId) {
  const auto& items = MapThings::instance().items;
  const auto found = std::ranges::find(items, mapItemId, [](const auto& item) { return item->mapItemId; });
  return found == items.end() ? nullptr : *found;
}

// Adds picked up money to the purse; the colour of its text, or -1 when the item is none.
int addPickedMoney(const GroundItem& item, int amount) {
  OwnChar& me = Char::getOwnChar();
  if (item.isType(ItemType::GOLD)) {
    me.purse.gold = me.purse.gold + amount;
    return TextFont::FLY_GOLD;
  }
  if (item.isType(ItemType::GEM)) {
    me.purse.gems = me.purse.gems + amount;
    return TextFont::FLY_GEM;
  }
  // Whatever is neither gold nor gem ends up here, so the caller has to check isMoney() first.
  me.purse.boundGems = me.purse.boundGems + amount;
  return TextFont::FLY_HIT;
}

}  // namespace

GroundItemPtr readPlacedItem(ByteReader& in) {
  // Several reads in one declaration are fine: declarators are evaluated from left to right,
  // unlike function arguments.
  const int mapItemId = in.readShort(), templateId = in.readShort();
  const int x = in.readShort(), y = in.readShort(), ownerId = in.readInt();
  // The radius is on the wire just for this owner; reading it for others would eat into what
  // follows.
  const int ringRadius = ownerId == AURA_ITEM_OWNER ? in.readShort() : 0;
  return GroundItem::makePlaced(ownerId, mapItemId, templateId, x, y, ringRadius);
}

void onItemDrop(Message& message) { MapThings::instance().items.push_back(readPlacedItem(message.reader())); }

void onItemRemove(Message& message) {
  const auto item = findGroundItem(message.reader().readShort());
  if (item) std::erase(MapThings::instance().items, item);
}

void onMeDropItem(Message& message) {
  ByteReader& in = message.reader();
  const int slot = in.readByte(), mapItemId = in.readShort(), toX = in.readShort(), toY = in.readShort();
  OwnChar& me = Char::getOwnChar();
  // The slot comes from the server, so a negative one, one past the bag or an empty one ends the
  // handler before anything changes.
  if (slot < 0 || static_cast<size_t>(slot) >= me.bagItems.size() || !me.bagItems[slot]) return;
  // Fetched before the reset, which empties the slot.
  const int templateId = me.bagItems[slot]->templateId();
  me.bagItems[slot].reset();
  const GroundItemPtr item = GroundItem::makeDropped(mapItemId, templateId, me.x, me.y, toX, toY);
  item->isThrownAway = true;
  MapThings::instance().items.push_back(item);
}

void onCharDropItem(Message& message) {
  ByteReader& in = message.reader();
  const auto character = MapThings::instance().findChar(in.readInt());
  if (!character) return;
  const int mapItemId = in.readShort(), templateId = in.readShort(), toX = in.readShort(),
            toY = in.readShort();
  MapThings::instance().items.push_back(
      GroundItem::makeDropped(mapItemId, templateId, character->x, character->y, toX, toY));
}

void onCharPickItem(Message& message) {
  ByteReader& in = message.reader();
  const auto item = findGroundItem(in.readShort());
  const auto character = MapThings::instance().findChar(in.readInt());
  // Both ids have been read by now, and either may be unknown here. The item isn't erased from the
  // map's list by this handler.
  if (!item || !character) return;
  item->flyTo(character->x, character->y - 10);
  // With equal x there is no side to turn to.
  if (item->x != character->x) character->turnTo(item->x);
}

// An empty text leaves it to the client to tell what the player got.
void onMePickItem(Message& message) {
  ByteReader& in = message.reader();
  OwnChar& me = Char::getOwnChar();
  // Dropped before the lookup, so the focus goes even when the item is unknown.
  me.focus.item.reset();
  const auto item = findGroundItem(in.readShort());
  if (!item) return;
  item->flyTo(me.x, me.y - 10);

  const std::string info = in.readUTF();
  int value = in.readShort();
  int color = -1;
  if (item->isMoney() && in.available() >= 2) {
    // Money may carry a second amount, which replaces the first: 1 followed by 250 books 250.
    // Without it the purse stays as it is, and color stays -1, so the text below names the item
    // instead.
    value = in.readShort();
    // Booked ahead of the returns below, so the purse is right whatever text the server sent.
    color = addPickedMoney(*item, value);
  }
  if (characterCount(info) == 1) return LogWrapper::error("strInf.Length =1:  " + info);
  // A text from the server replaces the client's own, and the sound and the companion's flash are
  // skipped too.
  if (!info.empty()) return tellPlayer(info);

  if (color >= 0) {
    // A negative number brings its own sign: 250 shows as "+250", -5 as "-5".
    showChange((value >= 0 ? "+" : "") + std::to_string(value), 0, -2, color);
  } else {
    // Zero or less leaves out the count and names the item alone.
    const std::string count = value >= 1 ? std::to_string(value) + " " : "";
    tellPlayer(TextTable::instance().youReceived + " " + count + (item->tmpl ? item->tmpl->name : ""));
  }
  SoundCues::instance().cueGetItem();
  if (value > 0) flashCompanion(LUCKY_COMPANION);
}
