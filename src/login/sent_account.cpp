#include "login/sent_account.h"

#include "login/known_servers.h"
#include "login/server_list.h"
#include "net/session/session.h"

bool SentAccount::mayGoTo(const std::string& place) const { return place == address || place == sentOn; }

void SentAccount::sendOn(const std::string& from, const std::string& to) {
  if (mayGoTo(from)) sentOn = to;
}

void SentAccount::note(const Account& account) { instance() = {account, Session::instance().address()}; }

// The other client may know by now that the server has gone from here.
bool SentAccount::mayGoAgain() {
  const SentAccount& sent = instance();
  const std::string& address = Session::instance().address();
  return sent.mayGoTo(address) && sent.account == SavedAccount::next() &&
         !KnownServers::hasLeft(ServerList::instance().selectedName(), address);
}
