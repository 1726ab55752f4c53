/*
 * Keeps track of whom the player knows and opens the input for a line to another player. The last
 * partner is remembered only once a line is sent, and that also makes him known.
 */
#include "world/talk/private_chat.h"

#include "base/clock.h"
#include "net/friend_step.h"
#include "net/requests/open_orders.h"
#include "net/requests/request_service.h"
#include "texts/text_table.h"
#include "ui/chat_text_field.h"
#include "world/char/own_char.h"

void KnownPeople::askForFriends() {
  const OpenOrders::ByItself client;
  RequestService::instance().friendAction(FriendStep::LIST, -1);
  askedAt_ = Clock::currentTimeMillis();
}

bool KnownPeople::areExpected() const {
  constexpr int latest = 30'000;
  return !Clock::hasElapsed(askedAt_, latest);
}

void KnownPeople::befriend(int charId) {
  RequestService::instance().friendAction(FriendStep::ADD, charId);
  // Known at once, without waiting for an answer.
  ids.insert(charId);
}

void PrivateChat::write(int charId, const std::string& name) {
  const TextTable& texts = TextTable::instance();
  const OwnChar& own = Char::getOwnChar();
  const Partner partner = charId == own.charId ? last_ : Partner{charId, name, own.uniqueId()};
  // The last partner counts only for the own character that wrote to him; another character on the
  // same client can't continue that chat.
  if (partner.charId == 0 || partner.writer != own.uniqueId()) return;
  constexpr int longestLine = 500;
  ChatTextField::instance().ask(
      {texts.chatWith + " " + partner.name, texts.captionChat, InputField::INPUT_ANY, longestLine},
      [partner](const std::string& text) {
        // The partner is captured by value, so a later call can't redirect this line.
        instance().last_ = partner;
        KnownPeople::instance().ids.insert(partner.charId);
        RequestService::instance().chatPlayer(text, partner.charId);
      });
}
