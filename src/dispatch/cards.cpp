// The collection of cards, the lucky wheel and the draw.

#include <algorithm>
#include <string>
#include <vector>

#include "automation/mod_settings.h"
#include "collection/info_entry.h"
#include "collection/radar.h"
#include "dispatch/commands.h"
#include "dispatch/handlers.h"
#include "dispatch/message_order.h"
#include "net/request_command.h"
#include "net/requests/open_orders.h"
#include "net/session/message.h"
#include "play/lucky_wheel.h"
#include "play/world_screen.h"
#include "world/char/char.h"
#include "world/item/item_stat.h"
#include "world/map_things.h"

namespace {

std::vector<ItemStat> readOptions(ByteReader& in) {
  std::vector<ItemStat> options;
  // An option takes 4 bytes: one for the id, two for the value and one for the level.
  for (size_t left = in.checkedCount(in.readByte(), 4); left > 0; left--) {
    const int id = in.readUnsignedByte(), value = in.readUnsignedShort();
    options.emplace_back(id, value).requiredLevel = in.readByte();
  }
  return options;
}

InfoEntryPtr readCard(ByteReader& in, int number) {
  auto card = std::make_shared<InfoEntry>();
  // The reads follow the order of the message, also within one declaration, where each variable is
  // finished before the next. Don't regroup them by meaning.
  const int id = in.readShort(), iconId = in.readShort(), rarity = in.readByte();
  const int progress = in.readByte(), needed = in.readByte();
  const bool hasLook = in.readByte() != 0;
  CharPtr look;
  int mobTemplate = -1;
  if (hasLook) {
    const int head = in.readShort(), body = in.readShort(), leg = in.readShort();
    // Only the last of the four is read inside the call, so the order of the arguments doesn't
    // matter.
    look = InfoEntry::makeLook(head, body, leg, in.readShort());
  } else {
    mobTemplate = in.readShort();
  }
  const std::string name = in.readUTF(), description = in.readUTF();
  const int level = in.readByte(), state = in.readByte();
  // The options end the record, after level and state, and are the only thing read in this call.
  // That is why the level and state are read earlier but set later.
  card->init(id, number, iconId, rarity, hasLook, mobTemplate, name, description, look, readOptions(in));
  card->setLevel(level);
  card->setState(state);
  card->setProgress(progress, needed);
  return card;
}

int countCollected(const Radar::Entries& cards) {
  // A card counts as collected from level 1; at level 0 it is only listed.
  return static_cast<int>(std::ranges::count_if(cards, [](const auto& card) { return card->level > 0; }));
}

void openCollection(ByteReader& in) {
  // 17 bytes is the shortest card: 8 up to the look flag, 2 for a mob, 2 for each of two empty
  // texts, then level, state and an option count of 0.
  Radar::Entries cards(in.checkedCount(in.readShort(), 17));
  // Cards are numbered from 1 in the order of the message.
  for (size_t i = 0; i < cards.size(); i++) cards[i] = readCard(in, static_cast<int>(i) + 1);
  // Counted before the move, which gives the list away.
  const int collected = countCollected(cards);
  Radar::instance().takeCards(std::move(cards), collected);
  // Who has asked for them has the book open already, or has closed it since.
  const bool hasAsked = OpenOrders::instance().take(RequestCommand::RADAR, 0).has_value();
  // Nobody asked for this list, so the book opens by itself, but only when its turn comes.
  if (!hasAsked) openInTurn(TALK, [] { Radar::instance().switchToMe(); });
}

void changeCard(int kind, ByteReader& in) {
  auto& radar = Radar::instance();
  const auto card = InfoEntry::find(radar.allEntries, in.readShort());
  if (!card) return;
  if (kind == 1) {
    card->setState(in.readByte());
    radar.rebuildActiveList();
    // With all cards shown, the page doesn't depend on which are active, so it is refilled only
    // when the list is filtered.
    if (!radar.showAll) radar.fillPage();
  }
  if (kind == 2) {
    card->setLevel(in.readByte());
    // The level decides whether a card counts as collected, so the total is counted again.
    radar.setCounts(countCollected(radar.allEntries));
  }
  if (kind == 3) {
    // Read on its own, because two reads in one call could happen in either order.
    const int progress = in.readByte();
    card->setProgress(progress, in.readByte());
  }
}

void changeAura(ByteReader& in) {
  const auto character = MapThings::instance().findAnyChar(in.readInt());
  if (!character) return;
  character->auraId = in.readShort();
  character->setEffectId = in.readByte();
}

std::vector<int> readIcons(ByteReader& in) {
  std::vector<int> icons(in.checkedCount(in.readByte(), 2));
  for (int& icon : icons) icon = in.readShort();
  return icons;
}

}  // namespace

void onRadarCards(Message& message) {
  ByteReader& in = message.reader();
  const int kind = in.readByte();
  if (kind == 0) openCollection(in);
  if (kind >= 1 && kind <= 3) changeCard(kind, in);
  if (kind == 4) changeAura(in);
}

void onLuckyWheel(Message& message) {
  ByteReader& in = message.reader();
  const int kind = in.readByte();
  // Other kinds leave before the icons, which only 0 and 1 are known to carry.
  if (kind != 0 && kind != 1) return;
  const auto icons = readIcons(in);
  if (kind == 1) return LuckyWheelAuto::instance().showPrizes(icons);
  // The price fields exist only when the wheel opens; for prizes the message ends with the icons.
  const int currency = in.readByte(), price = in.readInt(), ticket = in.readShort();
  if (icons.empty()) return;
  // The automation goes on though nobody is there to read what is open.
  const int marks = ModSettings::instance().autoWheel ? QUESTION : TALK;
  // The values are captured by copy, since the locals may be gone when the turn comes.
  openInTurn(marks, [=] { LuckyWheelAuto::instance().open(icons, currency, price, ticket); });
}

void onLuckyDraw(Message& message) {
  ByteReader& in = message.reader();
  const int kind = in.readByte();
  auto& world = WorldScreen::instance();
  if (kind == 0) world.sideText = in.readUTF();
  if (kind != 1) return;
  // This byte isn't used but must be passed over to reach the two texts.
  in.readByte();
  const std::string digits = in.readUTF();
  world.digitRoll.start(digits, in.readUTF());
}
