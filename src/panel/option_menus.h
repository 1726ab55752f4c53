#pragma once

#include "base/client.h"

// What the panel offers and the client can't do while it plays: the next start, or a new login, brings it.
class OptionMenus {
 public:
  static OptionMenus& instance() { return perClient<OptionMenus>(); }

  void toggleLowGraphics();
  void logOutToLoginForm();  // to register the quick-play account
};
