#include <algorithm>

#include "base/debug_log.h"
#include "base/log_wrapper.h"
#include "net/requests/request.h"
#include "net/requests/request_service.h"
#include "net/session/session.h"
#include "world/char/own_char.h"
#include "world/map/tile_map.h"
#include "world/mob/mob.h"
#include "world/world_screen.h"

using enum RequestCommand;

namespace {

// Flying costs mana with every step.
void payForFlight(Char& me) {
  if (!me.canFly || me.mount.isAtHand) return;
  const int64_t cost = me.baseMp / 100 * (me.transformKind == 1 ? 2 : 1);
  me.mp = std::max<int64_t>(me.mp - cost, 0);
  WorldScreen::getInstance().refreshMpBar();
}

// The server knows mobs of the map by their place in the list, pets by the id of their owner.
void writeMob(ByteWriter& out, const Mob& mob) {
  if (mob.isPet) {
    out.writeByte(-1);
    out.writeInt(mob.mobIndex);
  } else {
    out.writeByte(mob.mobIndex);
  }
}

}  // namespace

void RequestService::sendMove() {
  OwnChar& me = Char::getOwnChar();
  const int x = me.x, y = me.y;
  const bool heightChanged = y != me.sentY;
  if (Char::shared().exitRequested || (x == me.sentX && !heightChanged)) return;
  if (Session::getInstance().isHeld || me.inTransport || y <= 0 || me.teleportMark) return;

  me.sentX = x;
  me.sentY = y;
  const auto& map = TileMap::getInstance();
  if (y / TileMap::tileSize >= map.height) {
    LogWrapper::error("LOI CHAR MOVE below the map");
    return;
  }
  const bool inAir = map.tileTypeAt(x / TileMap::tileSize, y / TileMap::tileSize) == 0;
  if (inAir) payForFlight(me);
  send(CHAR_MOVE, i8(inAir ? 1 : 0), i16(x), when(heightChanged, i16(y)));
  WorldScreen::shared().moveReportCount++;
}

void RequestService::requestGateChange() { send(MAP_CHANGE); }
void RequestService::requestGateChangeSpecial() { send(MAP_CHANGE_SPECIAL); }
void RequestService::changeZone(int zone, int) { send(ZONE_CHANGE, i8(zone)); }

void RequestService::attack(const std::vector<std::shared_ptr<Mob>>& mobs,
                            const std::vector<std::shared_ptr<Char>>& chars, int kind) {
  if (kind == 0) return;
  const auto charIds = [&](ByteWriter& out) {
    for (const auto& character : chars) out.writeInt(character ? character->charId : -1);
  };
  const auto direction = i8(Char::getOwnChar().direction);
  if (!mobs.empty() && !chars.empty()) {
    if (kind != 1 && kind != 2) return;
    const auto mobIds = [&](ByteWriter& out) {
      out.writeByte(static_cast<int>(mobs.size()));
      for (const auto& mob : mobs) out.writeByte(mob->mobIndex);
    };
    send(kind == 1 ? PLAYER_ATTACK_N_P : PLAYER_ATTACK_BOTH, mobIds, charIds, direction);
  } else if (!chars.empty()) {
    send(PLAYER_ATTACK_PLAYERS, charIds, direction);
  } else if (!mobs.empty()) {
    const auto mobIds = [&](ByteWriter& out) {
      for (const auto& mob : mobs) writeMob(out, *mob);
    };
    send(PLAYER_ATTACK_N_MOBS, mobIds, direction);
  }
}

void RequestService::selectSkill(int skillTemplateId) {
  LogWrapper::trace(Char::getOwnChar().name + " SELECT SKILL " + std::to_string(skillTemplateId));
  send(SELECT_SKILL, i16(skillTemplateId));
}

void RequestService::skillState(int state) { send(SPECIAL_SKILL, i8(state)); }

void RequestService::useSpecialSkill(int skillId, int direction, int targetX, int targetY) {
  const OwnChar& me = Char::getOwnChar();
  send(SPECIAL_SKILL, i8(20), i8(skillId), i16(me.x), i16(me.y), i8(direction), i16(targetX), i16(targetY));
}

void RequestService::saveSkillSlots(const std::vector<int>& skillTemplateIds) {
  send(SKILL_SLOTS, [&](ByteWriter& out) {
    for (const int id : skillTemplateIds) out.writeByte(id);
  });
}

void RequestService::pickItem(int itemId) { send(ME_PICK_ITEM, i16(itemId)); }
void RequestService::returnTownDead() { send(ME_BACK_TOWN); }
void RequestService::reviveHere() { send(ME_LIVE); }

void RequestService::fusion(int mode) {
  DebugLog::log("FUNSION");
  send(FUSION, i8(mode));
}

void RequestService::challenge(int charId) {
  DebugLog::log("GUI THACH DAU");
  send(CHALLENGE, i32(charId));
}

void RequestService::transportNow() {
  DebugLog::log("------------transportNow  ");
  send(TRANSPORT_NOW);
}

void RequestService::sendPeriodicNotice() { send(PERIODIC_NOTICE); }
void RequestService::sendElapsedSeconds(int seconds) { send(ELAPSED_TIME, i32(seconds)); }
void RequestService::requestWorldRefresh() { send(WORLD_REFRESH); }
