#pragma once

#include <string>

// An account that the player has logged in with.
struct Account {
  std::string username, password;
  bool operator==(const Account&) const = default;
};

// The account that the next login uses; empty for a player who has only a quick-play account.
class SavedAccount {
 public:
  static Account load();
  static std::string name();  // without a look at the password, which may lie in a locked place
  static void save(const Account& account);
  static void clear() { save({}); }
};
