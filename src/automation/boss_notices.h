#pragma once

#include <memory>
#include <string_view>

class BossNotice;
class MapTarget;
class NpcChar;

// Ways to get to places, people and NPCs at once.
class BossNotices {
 public:
  static int mapIdByName(std::string_view mapName);  // -1 for an unknown name
  static void openNoticeMenu(const std::shared_ptr<BossNotice>& notice);

  static void jumpTo(int x, int y);
  static void goToNpc(int templateId);
  static std::shared_ptr<NpcChar> findNpc(int templateId);
  static void walkToTarget(const std::shared_ptr<MapTarget>& target);
  static void requestTeleportToPlayer(int charId);
};
