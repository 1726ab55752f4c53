#pragma once

#include "base/client.h"

// What the player chooses in the panel's settings about the screen of the world.
struct PlayerOptions {
  static PlayerOptions& instance() { return perClient<PlayerOptions>(); }

  bool showsServerChat = false;
  bool hasStick = false;  // on a phone, to steer with
};
