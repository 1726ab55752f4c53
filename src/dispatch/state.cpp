// Small states of the world: timers, flags, auras, banners, the bean tree.

#include <string>

#include "base/clock.h"
#include "base/text_queue.h"
#include "dispatch/commands.h"
#include "dispatch/dispatch_util.h"
#include "dispatch/handlers.h"
#include "dispatch/message_order.h"
#include "dispatch/read_items.h"
#include "graphics/image_cache.h"
#include "graphics/small_image_table.h"
#include "login/server_offers.h"
#include "net/npc_id.h"
#include "net/requests/request_service.h"
#include "net/session/message.h"
#include "net/team_flag.h"
#include "panel/panel_lists.h"
#include "panel/panel_screen.h"
#include "play/top_ticker.h"
#include "play/world_screen.h"
#include "ui/command.h"
#include "ui/game_canvas.h"
#include "ui/menu.h"
#include "world/char/own_char.h"
#include "world/effects/bg_effect.h"
#include "world/item/item.h"
#include "world/item/item_timer.h"
#include "world/map_things.h"
#include "world/npc/bean_tree.h"

namespace {

// Applies short server messages about the state of the world to shared objects: banners, text and
// icon timers, NPC auras and pictures, the bean tree and the team flags. Where a message has
// several forms, its handler reads a leading kind byte and passes the same reader on to a helper,
// which continues from that position. Reads therefore follow the order of the message exactly, and
// values that nobody uses are still read to reach those behind them. A missing NPC or tree is
// skipped.
void showBanner(ByteReader& in) {
  const int charId = in.readInt(), seconds = in.readByte(), imageId = in.readShort();
  ImageCache::get("banner_" + std::to_string(imageId));
  Char::shared().banners[charId] = {imageId, seconds};
}

void changeWeatherPicture(ByteReader& in) {
  const int id = in.readShort();
  SmallImageTable::load(id);
  BgEffect::shared().extraImageId = id;
}

void readTree(BeanTree& tree, ByteReader& in) {
  tree.treeImageId = in.readShort();
  tree.name = in.readUTF();
  // Two shorts and a byte are dropped here, and a text further down; leaving one out would shift
  // the values behind it.
  in.readShort();
  in.readShort();
  in.readByte();
  const int beans = in.readShort(), most = in.readShort();
  in.readUTF();
  // beans and most are read beforehand because C++ doesn't fix the order in which arguments are
  // evaluated; a single read inside the call is unambiguous.
  tree.takeCount(beans, most, in.readInt());
  tree.beanPlaces.resize(in.checkedCount(in.readByte(), 2));
  for (BeanTree::Place& place : tree.beanPlaces) {
    place.x = in.readByte();
    place.y = in.readByte();
  }
  tree.upgrading = in.readBoolean();
}

void openTreeMenu(ByteReader& in) {
  std::vector<CommandPtr> commands;
  // No count is sent, so captions are read to the end of the message. A caption's position is its
  // answer: the third one sends choice 2.
  for (int choice = 0; in.available() > 0; choice++) {
    commands.push_back(std::make_shared<Command>(
        in.readUTF(), [choice] { RequestService::instance().menu(NpcId::BEAN_TREE, choice, 0); }));
  }
  openInTurn(QUESTION, [commands] { emptyMenu().show(commands); });
}

void openFlagChooser(ByteReader& in) {
  std::vector<ItemPtr> flags(in.checkedCount(in.readByte(), 2));
  for (auto& flag : flags) {
    const int templateId = in.readShort();
    // A templateId of -1 stands for an empty item and has no option count behind it, so such an
    // entry takes just the two bytes that checkedCount is given.
    flag = templateId == -1 ? std::make_shared<Item>() : makeItem(templateId);
    if (templateId != -1) flag->options = readOptionPairs(in, in.readByte());
  }
  PanelLists::instance().flags = std::move(flags);
  PanelScreen::instance().showForServer(PanelScreen::TYPE_FLAGS);
}

void changeFlag(ByteReader& in) {
  const int charId = in.readInt(), flag = in.readByte();
  if (const auto character = MapThings::instance().findAnyChar(charId)) character->teamFlag = flag;
  WorldScreen::setHeadIcon(charId, flag);
}

// The pair is kept in flagImages, and whoever already wears the flag gets the icon at once; the
// own character is updated apart from the list.
void receiveFlagImage(ByteReader& in) {
  const int flag = in.readByte(), imageId = in.readShort();
  WorldScreen::instance().flagImages.push_back({flag, imageId});
  for (const auto& character : MapThings::instance().chars) {
    if (character->teamFlag == flag) character->flagIcon = imageId;
  }
  OwnChar& me = Char::getOwnChar();
  if (me.teamFlag == flag) me.flagIcon = imageId;
}

// -1: no time.
int readSeconds(ByteReader& in) {
  // Read unsigned, so 65534 is still a time and just 65535 becomes -1.
  constexpr int noTime = 0xffff;
  const int seconds = in.readUnsignedShort();
  return seconds == noTime ? -1 : seconds;
}

}  // namespace

void onMiscState(Message& message) {
  ByteReader& in = message.reader();
  switch (in.readByte()) {
    case 0:
      Char::getOwnChar().hatId = in.readShort();
      return;
    case 2:
      return showBanner(in);
    case 3:
      return changeWeatherPicture(in);
    case 4:
      addText(TopTicker::instance().queue, in.readUTF(), 0);
      return;
  }
}

void onWorldFlag(Message& message) {
  Char::getOwnChar().autoAttackAllowed = message.reader().readByte() == 1;
}

// A line of text with the time that something still lasts.
void onItemTimer(Message& message) {
  ByteReader& in = message.reader();
  const int id = in.readByte();
  const std::string text = in.readUTF();
  const int seconds = readSeconds(in);
  auto& timers = ItemTimer::shared().texts;
  auto timer = ItemTimer::findTextTimer(id);
  // 0 seconds ends a timer that exists; other values, -1 included, go on to setText and renew it.
  if (timer && seconds == 0) {
    std::erase(timers, timer);
    return;
  }
  // emplace_back returns the new list entry, so timer and the list share one object and setText
  // below reaches the listed one.
  if (!timer) timer = timers.emplace_back(std::make_shared<ItemTimer>());
  timer->setText(id, text, seconds);
}

// The same as an icon.
void onIconTimer(Message& message) {
  ByteReader& in = message.reader();
  const int id = in.readShort(), seconds = readSeconds(in);
  if (const auto timer = ItemTimer::findIconTimer(id)) return timer->setRemaining(seconds);
  ItemTimer::shared().icons.push_back(std::make_shared<ItemTimer>(id, seconds));
}

void onMenuExtra(Message& message) {
  ServerOffers::instance().accountDeletion = message.reader().readByte() != 0;
}

void onNpcAura(Message& message) {
  ByteReader& in = message.reader();
  for (int left = in.readByte(); left > 0; left--) {
    const auto npc = MapThings::instance().findNpc(in.readByte());
    const int auraId = in.readShort();
    // Checked after auraId is read: skipping that read for an unknown NPC would make the next pair
    // start two bytes early.
    if (npc) npc->auraId = auraId;
  }
}

void onNpcAvatars(Message& message) {
  ByteReader& in = message.reader();
  const auto npc = MapThings::instance().findNpc(in.readShort());
  std::vector<int> images(in.checkedCount(in.readByte(), 2));
  for (int& image : images) image = in.readShort();
  const int index = in.readByte(), seconds = in.readInt();
  if (!npc) return;
  npc->images = std::move(images);
  npc->setImageCountdown(index, seconds);
}

void onMagicTree(Message& message) {
  ByteReader& in = message.reader();
  const int kind = in.readByte();
  // The menu needs no tree on the map, so it is handled before the check that kinds 0 and 2 depend
  // on.
  if (kind == 1) return openTreeMenu(in);
  const auto& tree = MapThings::instance().beanTree;
  if (!tree) return;
  if (kind == 0) readTree(*tree, in);
  if (kind != 2) return;
  const int beansLeft = in.readShort();
  tree->startHarvest(beansLeft, in.readInt());
}

// The team colours that characters carry over their heads.
void onFlagState(Message& message) {
  ByteReader& in = message.reader();
  const int kind = in.readByte();
  if (kind == FlagStep::LIST) openFlagChooser(in);
  if (kind == FlagStep::WEAR) changeFlag(in);
  if (kind == FlagStep::PICTURE) receiveFlagImage(in);
}
