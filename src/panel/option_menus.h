#pragma once

#include "base/client.h"

// The rows of the panel's settings tabs, and the switches behind them.
class OptionMenus {
 public:
  static OptionMenus& instance() { return perClient<OptionMenus>(); }

  // Rows of the panel; nothing happens before the texts are there.
  void buildSystemMenu();
  void buildOptionsList();

  void toggleAura();
  void toggleAura2();
  void toggleSound();
  void toggleServerNotices();
  void toggleAnalog();
  void toggleLastMobileItem();
  void toggleLowGraphics();  // from the next start on
  void logOutToLoginForm();  // to register the quick-play account
};
