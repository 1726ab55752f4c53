#pragma once

#include "base/client.h"

// The switches behind the panel's settings.
class OptionMenus {
 public:
  static OptionMenus& instance() { return perClient<OptionMenus>(); }

  void toggleAura();
  void toggleAura2();
  void toggleSound();
  void toggleServerNotices();
  void toggleAnalog();
  void toggleLowGraphics();  // from the next start on
  void logOutToLoginForm();  // to register the quick-play account
};
