/*
 * Sends what the player says to others and does with friends, enemies and the clan. Chat goes out
 * each time, since the same words may be meant twice. Nearly everything else is an order, which
 * OpenOrders compares byte by byte and holds back while an equal one is open. Fields that a step
 * doesn't need are left out of the message.
 */
#include "base/debug_log.h"
#include "net/clan_setup.h"
#include "net/friend_step.h"
#include "net/requests/request.h"
#include "net/requests/request_service.h"

using enum RequestCommand;

void RequestService::chat(std::string_view text) { send(CHAT, utf(text)); }

void RequestService::chatPlayer(std::string_view text, int charId) {
  DebugLog::log("chat player text = " + std::string(text));
  send(CHAT_PLAYER, i32(charId), utf(text));
}

void RequestService::chatWorld(std::string_view text) { send(CHAT_WORLD, utf(text)); }

// A charId of -1 sends the step alone, and about() then gives -1 for the order.
void RequestService::friendAction(int step, int charId) {
  DebugLog::log("add friend");
  order(FRIEND, i8(step), when(charId != -1, i32(charId)));
}

void RequestService::enemy(int step, int charId) {
  DebugLog::log("add enemy");
  // Other steps drop the charId, so two calls that differ only in it are the same order.
  order(ENEMY, i8(step), when(step == EnemyStep::REVENGE || step == EnemyStep::REMOVE, i32(charId)));
}

void RequestService::goToFriend(int charId) { order(GOTO_PLAYER, i32(charId)); }
void RequestService::viewPlayer(int charId) { order(PLAYER_VIEW, i32(charId)); }
// Shares its command with playerAction; the first byte, 63 or 64, tells them apart, also for
// take(). This one ends in the id, so about() finds the player.
void RequestService::requestPlayerActions(int charId) { order(SUB_COMMAND, i8(63), i32(charId)); }
void RequestService::playerAction(int charId, int value) {
  order(SUB_COMMAND, i8(64), i32(charId), i16(value));
}

void RequestService::answerInvite(int kind, int action, int id) {
  constexpr int accept = 1;
  orderIf(kind == accept, PLAYER_INVITE, i8(kind), i8(action), i32(id));
}

// Actions 1 and 2 carry the two values, 9 bytes in all, action 0 the charId, 5 bytes, and others
// only their own byte.
void RequestService::answerQuestion(int action, int charId, int value1, int value2) {
  send(YES_NO_QUESTION, i8(action), when(action == 1 || action == 2, i32(value1), i32(value2)),
       when(action == 0, i32(charId)));
}

void RequestService::searchClan(std::string_view name) { order(CLAN_SEARCH, utf(name)); }
void RequestService::requestClanMembers(int clanId) { order(CLAN_MEMBERS, i32(clanId)); }

void RequestService::clanMessage(int kind, std::string_view text, int id) {
  const bool isChat = kind == 0;  // nobody waits for that, and "ok" may be said twice
  // Kind 0 adds the text and kind 2 the id; other kinds send one byte, whatever else was passed.
  orderIf(!isChat, CLAN_MESSAGE, i8(kind), when(isChat, utf(text)), when(kind == 2, i32(id)));
}

// give() never holds this one back, and countOpen() can tell how many are open for one message, as
// its id is the last field.
void RequestService::clanDonate(int messageId) { order(CLAN_DONATE, i32(messageId)); }
void RequestService::clanJoinReply(int messageId, int answer) {
  order(CLAN_JOIN_REPLY, i32(messageId), i8(answer));
}
void RequestService::clanRole(int memberId, int role) { order(CLAN_ROLE, i32(memberId), i8(role)); }
void RequestService::leaveClan() { order(CLAN_LEAVE); }

void RequestService::clanSetup(int step, int iconId, std::string_view text) {
  order(CLAN_SETUP, i8(step),
        when(step == ClanSetup::FOUND || step == ClanSetup::CHANGE, i8(iconId), utf(text)));
}
