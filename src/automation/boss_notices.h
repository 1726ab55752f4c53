#pragma once

#include <memory>
#include <string>
#include <string_view>

class BossNotice;

// Reads the server's news about bosses, and leads the player to them.
class BossNotices {
 public:
  static void onServerNotice(std::string_view line);
  static std::string withoutPicture(std::string line);  // whose number stands before the boss's name
  static int mapIdByName(std::string_view mapName);     // -1 for an unknown name
  static void openNoticeMenu(const std::shared_ptr<BossNotice>& notice);
  static void locate(const std::string& bossName);  // travels there whenever it appears
};
