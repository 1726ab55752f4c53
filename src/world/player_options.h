#pragma once

#include "base/client.h"

// What the player chooses in the panel, and finds again at the next start. A new option is a member here and
// a row in player_options.cpp.
struct PlayerOptions {
  static PlayerOptions& instance() { return perClient<PlayerOptions>(); }

  bool showsAuras = true, showsLevelAuras = true;
  bool showsServerNotices = false;  // that run through the foot of the picture
  bool showsWorldChat = true;
  bool hasStick = false;  // on a phone, to steer with

  void load();
  void turn(bool PlayerOptions::*option);  // on or off, and stores it
};
