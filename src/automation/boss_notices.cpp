#include "automation/boss_notices.h"

#include "app/game_canvas.h"
#include "automation/boss_notice.h"
#include "automation/mod_controller.h"
#include "engine/utf8.h"
#include "travel/map_names.h"
#include "ui/widgets/menu.h"

int BossNotices::mapIdByName(std::string_view mapName) {
  const std::string wanted = toLower(trim(std::string(mapName)));
  for (size_t id = MAP_NAMES.size(); id-- > 0;) {
    if (toLower(MAP_NAMES[id]) == wanted) return static_cast<int>(id);
  }
  return -1;
}

void BossNotices::openNoticeMenu(const std::shared_ptr<BossNotice>& notice) {
  ModController* automation = &ModController::getInstance();
  const std::string mapId = std::to_string(notice->mapId);
  GameCanvas::getInstance().menu->show(
      {std::make_shared<Command>("Đi tới\nMAP " + mapId, automation, 106, mapId),
       std::make_shared<Command>("Định vị " + notice->bossName, automation, 107, notice),
       std::make_shared<Command>("Huỷ", automation, 108)});
}
