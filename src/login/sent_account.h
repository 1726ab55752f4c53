#pragma once

#include <string>

#include "base/client.h"
#include "login/saved_account.h"

// The account that went out last, and where it may go again. By itself the client sends no other one, and to
// no other place.
struct SentAccount {
  static SentAccount& instance() { return perClient<SentAccount>(); }

  Account account;
  std::string address;  // "host:port" where it went
  std::string sentOn;   // where its server has sent the player since
  std::string server;   // its name

  bool mayGoTo(const std::string& place) const;
  void sendOn(const std::string& from, const std::string& to);  // counts only from where it may go
  static void note(const Account& account);                     // it goes to the connected server
  static bool mayGoAgain();  // the next login would send the same account, to the connected server
};
