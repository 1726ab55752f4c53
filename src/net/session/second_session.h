#pragma once

#include "net/session/session.h"

// A second connection for downloads, to the host that the game server names.
class SecondSession : public Session {
 public:
  SecondSession() : Session(false) {}
  static SecondSession& instance() { return perClient<SecondSession>(); }
};
