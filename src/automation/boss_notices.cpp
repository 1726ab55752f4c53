#include "automation/boss_notices.h"

#include <cstdlib>

#include "app/game_canvas.h"
#include "automation/boss_notice.h"
#include "automation/mod_controller.h"
#include "base/utf8.h"
#include "net/requests/request_service.h"
#include "travel/map_names.h"
#include "ui/widgets/menu.h"
#include "world/char/char.h"
#include "world/npc/npc_char.h"
#include "world/world_screen.h"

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

void BossNotices::jumpTo(int x, int y) {
  Char& own = Char::getOwnChar();
  own.x = x;
  for (const int step : {0, 1, 0}) {  // the server takes only a place that differs from the last
    own.y = y + step;
    RequestService::instance().sendMove();
  }
}

void BossNotices::goToNpc(int templateId) {
  constexpr int closeBy = 50;
  Char& own = Char::getOwnChar();
  for (const NpcPtr& npc : WorldScreen::shared().mapNpcs) {
    if (npc->templateId() != templateId || std::abs(npc->x - own.x) < closeBy) continue;
    jumpTo(npc->x, npc->y - 1);
    return own.setFocus(npc);
  }
}

std::shared_ptr<NpcChar> BossNotices::findNpc(int templateId) { return WorldScreen::findNpcByTemplate(templateId); }

void BossNotices::walkToTarget(const std::shared_ptr<MapTarget>& target) { WorldScreen::getInstance().actOn(target); }

void BossNotices::requestTeleportToPlayer(int charId) { RequestService::instance().goToFriend(charId); }
