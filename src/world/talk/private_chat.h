#pragma once

#include <cstdint>
#include <set>
#include <string>

#include "base/client.h"

// Whom the player knows: his friends, and whoever he has written to since the login.
struct KnownPeople {
  static KnownPeople& instance() { return perLogin<KnownPeople>(); }

  void askForFriends();
  // Then their list opens no page. Some servers send it at the login by themselves, too, others never.
  bool areExpected() const;
  void befriend(int charId);

  std::set<int> ids;

 private:
  int64_t askedAt_ = 0;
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
