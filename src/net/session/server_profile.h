#pragma once

#include <array>
#include <string>

#include "net/item_id.h"

// What adapts the client to one game server.
struct ServerProfile {
  static inline const std::string VERSION = "5.0.0";
  // "name:host:port:region" for each server, then the default region and the default server.
  static inline const std::string SERVER_ADDRESS = "Vantaro 1:127.0.0.1:14445:0,0,0";
  static inline const std::string HOST_NAME = "vantaro.example";  // web address that is shown and opened
  static inline const std::string PARTNER_TEXT = "";              // goes in front of account requests
  static inline const std::string GUEST_PASSWORD = "a";           // what the server expects of guest accounts
  static constexpr bool EXTRAS_ENABLED = true;   // second client, automation menu and its buttons
  static constexpr bool ITEM_NOTE_FLAG = false;  // items of some shops carry a note
  static constexpr int LOGO_FRAMES = 1;
  static constexpr std::array<int, 6> EARRING_ITEM_IDS = {ItemId::EARRING, 921, 1324, 1943, 2105, 2106};
  static constexpr std::array<int, 2> QUICK_USE_ITEM_IDS = {ItemId::LASTING_CAPSULE, ItemId::CAPSULE};
};
