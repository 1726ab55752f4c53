#pragma once

#include <optional>

#include "base/client.h"
#include "net/session/message.h"

// What the server that is connected offers. It ends with that connection.
struct ServerOffers {
  static ServerOffers& instance() { return perClient<ServerOffers>(); }

  std::optional<Message> serverList;  // waits until a login is sent there
  std::optional<int> listLock;        // whether its list is to be the last: counts once it accepts a login
  bool accountDeletion = false;       // the player may delete the account
};
