#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "base/client.h"

// Brings the client back into the world after a lost connection: one screen further every three seconds.
struct AutoLoginState {
  std::string accountName;
  int characterId = 0;
  bool done = false;  // has acted on the current screen
  int64_t armedAt = 0;

  // There while ModSettings::autoLogin is on.
  static std::optional<AutoLoginState>& current() { return perClient<std::optional<AutoLoginState>>(); }
  static void arm();            // a screen of the login has come up
  static void autoLoginStep();  // every update of those screens
};
