/*
 * Remembers the last login that went out and its destination, so that a repeated one can be
 * checked against both.
 */
#include "login/sent_account.h"

#include "login/server_list.h"
#include "net/session/session.h"

bool SentAccount::mayGoTo(const std::string& place) const { return place == address || place == sentOn; }

// Only the latest hop is kept: after A sends to B and B to C, A and C qualify, but B no longer
// does.
void SentAccount::sendOn(const std::string& from, const std::string& to) {
  if (mayGoTo(from)) sentOn = to;
}

void SentAccount::note(const Account& account) {
  instance() = {account, Session::instance().address(), "", ServerList::instance().selectedName()};
}

bool SentAccount::mayGoAgain() {
  const SentAccount& sent = instance();
  return sent.mayGoTo(Session::instance().address()) && sent.account == SavedAccount::next();
}
