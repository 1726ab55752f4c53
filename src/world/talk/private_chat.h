#pragma once

#include <set>
#include <string>

#include "base/client.h"

// Whom the player knows: his friends, and whoever he has written to since the login.
struct KnownPeople {
  static KnownPeople& instance() { return perLogin<KnownPeople>(); }

  void askForFriends();
  void befriend(int charId);

  std::set<int> ids;
  int questions = 0;  // for the list of friends, which opens no page then
};

// Lines from one player to another.
class PrivateChat {
 public:
  static PrivateChat& instance() { return perClient<PrivateChat>(); }

  // Asks for a line to this player. Under an own line that is whoever got the last one.
  void write(int charId, const std::string& name);

 private:
  struct Partner {
    int charId = 0;  // 0: nobody yet
    std::string name;
    std::string writer;  // the own character that wrote
  };
  Partner last_;
};
