/*
 * Sends a trade invitation to the character in focus or a request for the disciple's data, and
 * only shows a notice when there is no focus or no disciple.
 */
#include "play/mod/player_orders.h"

#include "net/requests/request_service.h"
#include "net/trade_step.h"
#include "world/char/own_char.h"
#include "world/talk/notice.h"

void inviteToTrade() {
  const CharPtr other = Char::getOwnChar().focus.character.lock();
  if (!other) return notify("Chưa chọn mục tiêu");
  RequestService::instance().trade(TradeStep::INVITE, other->charId);
  notify("Đã gửi lời mời giao dịch đến " + other->name);
}

void showDisciple() {
  if (!Char::getOwnChar().hasDisciple) return notify("Yêu cầu có đệ tử");
  RequestService::instance().requestPetInfo();
}
