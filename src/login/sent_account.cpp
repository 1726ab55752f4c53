#include "login/sent_account.h"

#include <algorithm>

#include "net/session/session.h"

bool SentAccount::mayGoTo(const std::string& address) const {
  return address == sentOn || std::ranges::find(places, address) != places.end();
}

void SentAccount::sendOn(const std::string& from, const std::string& to) {
  if (mayGoTo(from)) sentOn = to;
}

bool SentAccount::mayGoAgain() {
  const SentAccount& sent = instance();
  return sent.mayGoTo(Session::instance().address()) && sent.account == SavedAccount::next();
}
