/*
 * Turns what the player does in the world into messages: moving, changing maps, fighting and using
 * skills. Most methods send one command with its fields in wire order; attack() first picks the
 * command by the sorts of target it is given.
 */
#include "base/debug_log.h"
#include "net/requests/request.h"
#include "net/requests/request_service.h"
#include "net/skill_phase.h"

using enum RequestCommand;

namespace {

// The -1 announces a pet, whose index takes an int: mob 7 is one byte, pet 7 is five.
void writeMob(ByteWriter& out, const MobId& mob) {
  if (mob.isPet) {
    out.writeByte(-1);
    out.writeInt(mob.index);
  } else {
    out.writeByte(mob.index);
  }
}

}  // namespace

void RequestService::sendMove(bool inAir, int x, std::optional<int> y) {
  // The message ends after x when there is no y. value_or() is needed because the argument is
  // evaluated even then; its 0 is not sent.
  send(CHAR_MOVE, i8(inAir ? 1 : 0), i16(x), when(y.has_value(), i16(y.value_or(0))));
}

void RequestService::requestGateChange() { order(MAP_CHANGE); }
void RequestService::requestGateChangeSpecial() { order(MAP_CHANGE_SPECIAL); }
void RequestService::changeZone(int zone) { order(ZONE_CHANGE, i8(zone)); }

void RequestService::attack(const std::vector<MobId>& mobs, const std::vector<int>& charIds, int facing,
                            int kind) {
  // Kind 0 sends nothing, whatever the targets.
  if (kind == 0) return;
  const auto characters = [&](ByteWriter& out) {
    for (const int id : charIds) out.writeInt(id);
  };
  if (!mobs.empty() && !charIds.empty()) {
    // Mixed targets need kind 1 or 2, which choose the command below; with one sort of target any
    // kind but 0 will do.
    if (kind != 1 && kind != 2) return;
    const auto mobIndexes = [&](ByteWriter& out) {
      // The count separates the mobs from the characters behind them: mobs 3 and 5, character 900
      // and facing 1 go out as 2, 3, 5, 900, 1.
      out.writeByte(static_cast<int>(mobs.size()));
      for (const MobId& mob : mobs) out.writeByte(mob.index);
    };
    send(kind == 1 ? PLAYER_ATTACK_N_P : PLAYER_ATTACK_BOTH, mobIndexes, characters, i8(facing));
  } else if (!charIds.empty()) {
    // The ids have no count here; the facing is the last byte after them.
    send(PLAYER_ATTACK_PLAYERS, characters, i8(facing));
  } else if (!mobs.empty()) {
    const auto mobIds = [&](ByteWriter& out) {
      for (const MobId& mob : mobs) writeMob(out, mob);
    };
    send(PLAYER_ATTACK_N_MOBS, mobIds, i8(facing));
  }
}

void RequestService::selectSkill(int skillTemplateId) { send(SELECT_SKILL, i16(skillTemplateId)); }
void RequestService::skillState(int phase) { send(SPECIAL_SKILL, i8(phase)); }

void RequestService::useSpecialSkill(int skillId, int x, int y, int facing, int targetX, int targetY) {
  // The same command as in skillState(), but the phase is followed by the skill, the position, the
  // facing and the target.
  send(SPECIAL_SKILL, i8(SkillPhase::AIM), i8(skillId), i16(x), i16(y), i8(facing), i16(targetX),
       i16(targetY));
}

void RequestService::saveSkillSlots(const std::vector<int>& skillTemplateIds) {
  send(SKILL_SLOTS, [&](ByteWriter& out) {
    // The order of the slots is that of the list, and no count goes ahead.
    for (const int id : skillTemplateIds) out.writeByte(id);
  });
}

void RequestService::pickItem(int itemId) { send(ME_PICK_ITEM, i16(itemId)); }
void RequestService::returnTownDead() { order(ME_BACK_TOWN); }
void RequestService::reviveHere() { order(ME_LIVE); }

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
