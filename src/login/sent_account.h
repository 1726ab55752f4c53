#pragma once

#include <string>
#include <vector>

#include "base/client.h"
#include "login/saved_account.h"

// The account that went out last, and where it may go again. By itself the client sends no other one, and to
// no other place.
struct SentAccount {
  static SentAccount& instance() { return perClient<SentAccount>(); }

  Account account;
  std::vector<std::string> places;  // "host:port", where the player knows the server that has it
  std::string sentOn;               // where a server that has it has sent the player since

  bool mayGoTo(const std::string& address) const;
  void sendOn(const std::string& from, const std::string& to);  // counts only from where it may go
  static bool mayGoAgain();  // the next login would send the same account, to the connected server
};
