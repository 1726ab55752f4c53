/*
 * Turns the server's announcement of a boss into a notice, and a notice into text for the player.
 * The text methods work out ages from the clock at each call, so nothing here has to be updated as
 * time passes. A killedAt of 0 stands for no recorded kill.
 */
#include "automation/boss_notice.h"

#include "automation/boss_notices.h"
#include "automation/numbers.h"
#include "base/clock.h"
#include "base/game_util.h"
#include "engine/utf8.h"
#include "texts/times.h"

namespace {

constexpr const char* UNKNOWN = "Chưa rõ";

std::string ageOf(int64_t time) { return durationText((Clock::currentTimeMillis() - time) / 1000); }

}  // namespace

BossNotice::BossNotice() : appearedAt(Clock::currentTimeMillis()) {}

std::shared_ptr<BossNotice> BossNotice::fromLine(std::string_view line) {
  // "BOSS 7|A vừa xuất hiện tại B khu vực 3" becomes "7|A|B| 3": icon, boss, map and a rest that
  // isn't read.
  std::string text = GameUtil::replace(line, "BOSS ", "");
  text = GameUtil::replace(text, " vừa xuất hiện tại ", "|");
  text = GameUtil::replace(text, " khu vực", "|");
  const auto fields = GameUtil::split(text, "|");
  const auto icon = parseInt(fields[0]);
  if (fields.size() < 3 || !icon) return nullptr;
  auto notice = std::make_shared<BossNotice>();
  notice->iconId = *icon;
  notice->bossName = trim(fields[1]);
  notice->mapName = trim(fields[2]);
  notice->mapId = BossNotices::mapIdByName(notice->mapName);
  return notice;
}

std::string BossNotice::line() const {
  const std::string state = killedAt == 0 ? ageOf(appearedAt) : "chết " + ageOf(killedAt);
  return bossName + " - " + mapName + " - " + state + " <<";
}

std::string BossNotice::appearedAgo() const { return ageOf(appearedAt) + " trước"; }

std::string BossNotice::killedAgo() const { return killedAt == 0 ? UNKNOWN : ageOf(killedAt) + " trước"; }

std::string BossNotice::killerText() const { return killerName.empty() ? UNKNOWN : killerName; }
