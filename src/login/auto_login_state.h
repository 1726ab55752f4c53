#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "base/client.h"

// Brings the client back into the world after a lost connection: one screen further every three seconds.
struct AutoLoginState {
  std::string accountName;
  int characterId = 0;
  bool done = false;  // nothing more to do on the current screen
  int64_t armedAt = 0;

  // Has a value while ModSettings::autoLogin is on.
  static std::optional<AutoLoginState>& current() { return perClient<std::optional<AutoLoginState>>(); }
  static void begin();          // from now on, with the character that plays now
  static void end();            // also when the player logs out or cancels the attempts
  static void arm();            // called by each login screen that opens
  static void autoLoginStep();  // called in every update of those screens
};
