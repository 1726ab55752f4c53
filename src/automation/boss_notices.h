#pragma once

#include <string>
#include <string_view>

// Reads the server's news about bosses, and follows the one that the player looks for.
class BossNotices {
 public:
  static void onServerNotice(std::string_view line);
  static std::string withoutPicture(std::string line);  // whose number stands before the boss's name
  static int mapIdByName(std::string_view mapName);     // -1 for an unknown name
  static void locate(const std::string& bossName);      // travels there whenever it appears
};
