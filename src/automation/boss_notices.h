#pragma once

#include <memory>
#include <string_view>

class BossNotice;

// What the player does with the news about bosses.
class BossNotices {
 public:
  static int mapIdByName(std::string_view mapName);  // -1 for an unknown name
  static void openNoticeMenu(const std::shared_ptr<BossNotice>& notice);
};
