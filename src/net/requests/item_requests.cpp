/*
 * Turns actions on items, shops, trades and game services into messages whose first field is
 * usually a step, and whose further fields depend on that step. Most go out as orders, so an
 * identical one is held back while the first is still open. With orderIf only some steps are
 * orders, and the others are sent however often they are called.
 */
#include "base/debug_log.h"
#include "net/market_step.h"
#include "net/requests/request.h"
#include "net/requests/request_service.h"
#include "net/smith_step.h"
#include "net/team_flag.h"
#include "net/trade_step.h"
#include "net/tree_step.h"

using enum RequestCommand;

// The test looks at the byte as it is written, so an index of 255 counts as -1 too and adds the
// templateId.
void RequestService::useItem(int step, int place, int index, int templateId) {
  // Without a place in the bag the server looks for an item of that kind.
  order(USE_ITEM, i8(step), i8(place), i8(index), when(static_cast<int8_t>(index) == -1, i16(templateId)));
}

void RequestService::moveItem(int way, int index) { order(GET_ITEM, i8(way), i8(index)); }

// A quantity of 1 or less is left out of the message.
void RequestService::shopItem(int way, int id, int quantity) {
  order(SHOP_ITEM, i8(way), i16(id), when(quantity > 1, i16(quantity)));
}

void RequestService::sellItem(int step, int place, int index) {
  order(PANEL_CONFIRM, i8(step), i8(place), i16(index));
}

// No count precedes the slots, so an empty list sends a message without fields.
void RequestService::selectItems(const std::vector<int>& slots) {
  send(ITEM_SELECTION, [&](ByteWriter& out) {
    for (const int slot : slots) out.writeByte(slot);
  });
}

void RequestService::combine(int step, const std::vector<int>& slots) {
  DebugLog::log("combine");
  order(COMBINE, i8(step), [&](ByteWriter& out) {
    if (step != SmithStep::COMBINE) return;
    out.writeByte(static_cast<int>(slots.size()));
    for (const int slot : slots) {
      DebugLog::log("gui id " + std::to_string(slot));
      out.writeByte(slot);
    }
  });
}

void RequestService::trade(int step, int playerId, int index, int quantity) {
  const bool namesPlayer = step == TradeStep::INVITE || step == TradeStep::ACCEPT_INVITATION;
  // As an order, a second identical PUT_IN would be held back while the first is open; as a plain
  // request, it goes out.
  const bool isOrder = step == TradeStep::ACCEPT_INVITATION || step == TradeStep::CANCEL;
  orderIf(isOrder, TRADE, i8(step), when(namesPlayer, i32(playerId)),
          when(step == TradeStep::PUT_IN, i8(index), i32(quantity)),
          when(step == TradeStep::TAKE_BACK, i8(index)));
}

void RequestService::consignment(int step, int id, int currency, int price, int quantity) {
  DebugLog::log("ki gui action= " + std::to_string(step));
  // This step uses two parameters differently: currency holds the tab and price the page, both cut
  // to a byte. The id and the quantity are ignored.
  if (step == MarketStep::TURN_PAGE) {
    DebugLog::log("currTab= " + std::to_string(currency) + " page= " + std::to_string(price));
    return order(CONSIGN, i8(step), i8(currency), i8(price));
  }
  // OFFER writes step, id, currency, price and quantity, 12 bytes; BUY stops after the price, at
  // 8; other steps stop after the id, at 3.
  const bool onSale = step == MarketStep::OFFER, priced = onSale || step == MarketStep::BUY;
  order(CONSIGN, i8(step), i16(id), when(priced, i8(currency), i32(price)), when(onSale, i32(quantity)));
}

void RequestService::lockInventory(int code) {
  DebugLog::log("------------setLockInventory");  // never the code itself
  send(LOCK_INVENTORY, i32(code));
}

void RequestService::npcService(int step, int value) {
  DebugLog::log("------------service--  " + std::to_string(step) + "   " + std::to_string(value));
  orderIf(step != FlagStep::PICTURE, NPC_SERVICE, i8(step), when(step != FlagStep::LIST, i8(value)));
}

void RequestService::requestMagicTree(int step) { orderIf(step == TreeStep::HARVEST, MAGIC_TREE, i8(step)); }

void RequestService::selectTransportDestination(int index) {
  DebugLog::log("request magic tree");
  order(MAP_TRANSPORT, i8(index));
}

// A value of 0 is left out, so the message can't tell it from no value.
void RequestService::luckyRound(int step, int value) {
  order(LUCKY_ROUND, i8(step), when(value != 0, i8(value)));
}

void RequestService::claimGems(int row) {
  DebugLog::log("get ngoc");
  order(GET_GEMS, i8(row));
}
