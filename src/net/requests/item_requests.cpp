#include "base/debug_log.h"
#include "net/market_step.h"
#include "net/requests/request.h"
#include "net/requests/request_service.h"
#include "net/trade_step.h"

using enum RequestCommand;

void RequestService::useItem(int step, int place, int index, int templateId) {
  // Without a place in the bag the server looks for an item of that kind.
  order(USE_ITEM, i8(step), i8(place), i8(index), when(static_cast<int8_t>(index) == -1, i16(templateId)));
}

void RequestService::moveItem(int way, int index) { order(GET_ITEM, i8(way), i8(index)); }

void RequestService::shopItem(int action, int id, int quantity) {
  order(SHOP_ITEM, i8(action), i16(id), when(quantity > 1, i16(quantity)));
}

void RequestService::sellItem(int step, int place, int index) {
  order(PANEL_CONFIRM, i8(step), i8(place), i16(index));
}

void RequestService::selectItems(const std::vector<int>& slots) {
  send(ITEM_SELECTION, [&](ByteWriter& out) {
    for (const int slot : slots) out.writeByte(slot);
  });
}

void RequestService::combine(int action, const std::vector<int>& slots) {
  DebugLog::log("combine");
  order(COMBINE, i8(action), [&](ByteWriter& out) {
    if (action != 1) return;
    out.writeByte(static_cast<int>(slots.size()));
    for (const int slot : slots) {
      DebugLog::log("gui id " + std::to_string(slot));
      out.writeByte(slot);
    }
  });
}

void RequestService::trade(int step, int playerId, int index, int quantity) {
  const bool namesPlayer = step == TradeStep::INVITE || step == TradeStep::ACCEPT_INVITATION;
  const bool isOrder = step == TradeStep::ACCEPT_INVITATION || step == TradeStep::CANCEL;
  orderIf(isOrder, TRADE, i8(step), when(namesPlayer, i32(playerId)),
          when(step == TradeStep::PUT_IN, i8(index), i32(quantity)),
          when(step == TradeStep::TAKE_BACK, i8(index)));
}

void RequestService::consignment(int step, int id, int currency, int price, int quantity) {
  DebugLog::log("ki gui action= " + std::to_string(step));
  if (step == MarketStep::TURN_PAGE) {
    DebugLog::log("currTab= " + std::to_string(currency) + " page= " + std::to_string(price));
    return order(CONSIGN, i8(step), i8(currency), i8(price));
  }
  const bool onSale = step == MarketStep::OFFER, priced = onSale || step == MarketStep::BUY;
  order(CONSIGN, i8(step), i16(id), when(priced, i8(currency), i32(price)), when(onSale, i32(quantity)));
}

void RequestService::lockInventory(int code) {
  DebugLog::log("------------setLockInventory");  // never the code itself
  send(LOCK_INVENTORY, i32(code));
}

void RequestService::npcService(int action, int value) {
  DebugLog::log("------------service--  " + std::to_string(action) + "   " + std::to_string(value));
  constexpr int flagPicture = 2;
  orderIf(action != flagPicture, NPC_SERVICE, i8(action), when(action != 0, i8(value)));
}

void RequestService::requestMagicTree(int action) {
  constexpr int harvest = 1;
  orderIf(action == harvest, MAGIC_TREE, i8(action));
}

void RequestService::selectTransportDestination(int index) {
  DebugLog::log("request magic tree");
  order(MAP_TRANSPORT, i8(index));
}

void RequestService::luckyRound(int action, int value) {
  order(LUCKY_ROUND, i8(action), when(value != 0, i8(value)));
}

void RequestService::claimGems(int row) {
  DebugLog::log("get ngoc");
  order(GET_GEMS, i8(row));
}
