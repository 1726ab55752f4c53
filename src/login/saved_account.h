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
// has made. What was read or typed holds for this run, whatever another program on the same folder stores.
class SavedAccount {
 public:
  static Account next();      // what the next login sends; empty without an account
  static Account load();      // empty for a player who has only a quick-play account
  static std::string name();  // without a look at the password, which may lie in a locked place
  static bool save(const Account& account);  // false: the next start won't know it
  static void clear();

  // Of the chosen server. It goes by the server's name where that is known there, and by its address.
  static std::string guest();
  static bool saveGuest(const std::string& name);
  static void adoptGuests();  // of earlier versions, where they went by the server's place in the list

  // The disk is full, or the folder closed. Without an action the button closes the message.
  static void tellNothingSaved(std::function<void()> ok = nullptr);
};
