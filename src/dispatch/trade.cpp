// Trade between two players, and the NPC who makes one item out of several.

#include <vector>

#include "dispatch/handlers.h"
#include "dispatch/read_items.h"
#include "graphics/text_font.h"
#include "net/npc_id.h"
#include "net/requests/request_service.h"
#include "net/session/message.h"
#include "net/trade_step.h"
#include "panel/combine_effect.h"
#include "panel/crystallizing.h"
#include "panel/panel_screen.h"
#include "panel/smith_table.h"
#include "panel/trade.h"
#include "play/world_screen.h"
#include "world/camera.h"
#include "world/char/own_char.h"
#include "world/item/item.h"
#include "world/map_things.h"
#include "world/npc/npc_char.h"

namespace {

PanelScreen& mainPanel() { return PanelScreen::instance(); }

// Whoever has gone on to another page, or into a trade, hears of the smith's work by the things in the bag.
bool isAtSmith() { return mainPanel().isOpen() && mainPanel().type == PanelScreen::TYPE_COMBINE; }

void openTrade(int playerId) {
  const auto partner = MapThings::instance().findChar(playerId);
  if (!partner) return;
  Trade::instance() = {partner};
  mainPanel().showForServer(PanelScreen::TYPE_TRADE);
  RequestService::instance().viewPlayer(playerId);
}

void takeBack(int slot) {
  std::erase_if(Trade::instance().own.items, [&](const auto& item) { return item->slot == slot; });
}

std::vector<ItemPtr> readOffer(ByteReader& in) {
  std::vector<ItemPtr> items(in.checkedCount(in.readByte(), 7));
  for (auto& item : items) {
    item = makeItem(in.readShort());
    item->quantity = in.readInt();
    item->options.resize(in.checkedCount(in.readUnsignedByte(), 8));
    for (auto& option : item->options) {
      const int id = in.readInt(), param = in.readInt();
      if (id != -1) option = ItemStat(id, param);
    }
    item->refreshCompareValue();
  }
  return items;
}

void readPartnersOffer(ByteReader& in) {
  const int gold = in.readInt();
  Trade::instance().partner = {readOffer(in), gold, true};
}

void openCombine(ByteReader& in) {
  const std::string guide = in.readUTF(), header = in.readUTF();
  const int width = PanelScreen::shared().standardWidth;
  SmithTable::instance().guide = TextFont::mediumBlue().splitToWidth(guide, width);
  SmithTable::instance().greeting = TextFont::smallBlack().splitToWidth(header, width);
  mainPanel().showForServer(PanelScreen::TYPE_COMBINE);
}

// The items that the server has put in; none once the player has gone.
void chooseItems(ByteReader& in) {
  SmithTable& table = SmithTable::instance();
  table.clear();
  for (size_t left = in.checkedCount(in.readByte(), 1); left > 0; left--) {
    const int slot = in.readByte();
    for (const auto& item : Char::getOwnChar().bagItems) {
      if (!item || item->slot != slot || !isAtSmith()) continue;
      item->inTrade = true;
      table.items.push_back(item);
    }
  }
}

// Where the scene stands: around the smith, else at the point that the server names.
void placeScene(ByteReader& in) {
  CombineEffect& scene = CombineEffect::instance();
  const Camera& camera = Camera::instance();
  const int npcId = in.available() >= 2 ? in.readShort() : int{NpcId::CRYSTAL_SMITH};
  if (in.available() >= 4) {
    scene.sceneX = in.readShort() - camera.x;
    scene.sceneY = in.readShort() - camera.y;
  }
  const auto npc = MapThings::instance().findNpc(npcId);
  if (!npc) return;
  scene.sceneX = npc->x - camera.x;
  scene.sceneY = npc->y - camera.y;
  scene.smithId = npcId;
}

// By the first byte of the message, from 2 on.
struct SceneForm {
  int kind = 0;
  bool failed = false;
  bool hasItem = false, hasResult = false;  // with a picture
};
constexpr SceneForm SCENE_FORMS[] = {
    {.kind = 0},
    {.kind = 0, .failed = true},
    {.kind = 1, .hasResult = true},
    {.kind = 2, .hasResult = true},
    {.kind = 3, .hasItem = true, .hasResult = true},
    {.kind = 4, .hasResult = true},
    {.kind = 4, .failed = true},
};

// What brings its own thing may have been opened from the bag, without a smith.
bool isScenePlayed(const SceneForm& form) {
  if (!form.hasItem) return isAtSmith();
  return mainPanel().isOpen() && !mainPanel().isTrading();
}

void playCombine(const SceneForm& form, ByteReader& in) {
  CombineScene scene{form.kind, form.failed};
  if (form.hasItem) scene.item = in.readShort();
  if (form.hasResult) scene.result = in.readShort();
  placeScene(in);
  Crystallizing& automatic = Crystallizing::instance();
  if (scene.failed) automatic.itemFailed();
  // One scene after the other would leave the player no moment to close the panel.
  if (!automatic.hasWork() && isScenePlayed(form)) CombineEffect::instance().play(scene);
}

}  // namespace

void onTrade(Message& message) {
  ByteReader& in = message.reader();
  switch (in.readByte()) {
    case TradeNews::INVITED:
      return WorldScreen::instance().showTradeInvite(in.readInt());
    case TradeNews::OPENED:
      return openTrade(in.readInt());
    case TradeNews::TAKEN_BACK:
      return takeBack(in.readByte());
    case TradeNews::PARTNER_LOCKED:
      return readPartnersOffer(in);
    case TradeNews::CLOSED:
      PanelScreen::login().waitingTrade.reset();
      if (mainPanel().isShown && mainPanel().type == PanelScreen::TYPE_TRADE) mainPanel().closeForServer();
      return;
  }
}

void onCombine(Message& message) {
  ByteReader& in = message.reader();
  const size_t kind = in.readUnsignedByte();
  if (kind >= 2 && kind - 2 < std::size(SCENE_FORMS)) return playCombine(SCENE_FORMS[kind - 2], in);
  if (kind == 0) openCombine(in);
  if (kind == 1) chooseItems(in);
  placeScene(in);
}
