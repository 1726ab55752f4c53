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
  static void begin();          // comes back with the character that plays now
  static void end();            // also when the player leaves the world or the attempts by choice
  static void arm();            // a screen of the login has come up
  static void autoLoginStep();  // every update of those screens
};
