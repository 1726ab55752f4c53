#pragma once

#include <compare>
#include <functional>
#include <string>

// An account that the player has logged in with.
struct Account {
  std::string username, password;
  auto operator<=>(const Account&) const = default;
};

// The accounts that the next login uses: the player's own, else the quick-play account that the chosen server
// has made. What was read or typed is used until the client ends, even if another program stores something
// else in the same folder.
class SavedAccount {
 public:
  static Account next();                     // what the next login sends; empty without an account
  static Account load();                     // empty for a player who has only a quick-play account
  static std::string name();                 // does not open the key service, where the password is
  static bool save(const Account& account);  // false when it could not be stored
  static void clear();

  // The quick-play account of the chosen server.
  static std::string guest();
  static bool saveGuest(const std::string& name);

  // A message: the disk is full, or the folder can't be written. "OK" calls `ok`, or closes the message.
  static void tellNothingSaved(std::function<void()> ok = nullptr);
};
