#include "automation/boss_notice.h"

#include <algorithm>

#include "automation/boss_notices.h"
#include "automation/mod_settings.h"
#include "automation/notice.h"
#include "automation/numbers.h"
#include "base/clock.h"
#include "base/game_util.h"
#include "base/text_util.h"
#include "engine/utf8.h"
#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "travel/travel_controller.h"
#include "world/map/tile_map.h"
#include "world/map/waypoint.h"

namespace {

constexpr const char* UNKNOWN = "Chưa rõ";

std::string ageOf(int64_t time) { return TextUtil::formatDuration((Clock::currentTimeMillis() - time) / 1000); }

bool contains(const std::string& text, std::string_view words) { return text.find(words) != text.npos; }

std::vector<std::shared_ptr<BossNotice>>& noticesOf(const std::string& bossName) {
  auto& map = ModSettings::getInstance().bossNoticeMap;
  const auto found = std::ranges::find(map, bossName, [](const auto& entry) { return entry.first; });
  if (found != map.end()) return found->second;
  map.push_back({bossName, {}});
  return map.back().second;
}

void noteKill(std::string_view line) {
  std::string text = GameUtil::replace(line, " vừa tiêu diệt được ", "|");
  text = GameUtil::replace(text, ", mọi người đều ngưỡng mộ!", "");
  const auto parts = GameUtil::split(text, "|");
  if (parts.size() < 2) return;
  const std::string killer = trim(parts[0]), boss = trim(parts[1]);
  auto& notices = noticesOf(boss);
  if (!notices.empty()) {
    notices.front()->killerName = killer;
    notices.front()->killedAt = Clock::currentTimeMillis();
    return;
  }
  auto notice = std::make_shared<BossNotice>();
  notice->bossName = boss;
  notice->mapName = "Chưa xác định";
  notice->mapId = -1;
  notice->killerName = killer;
  notices.push_back(std::move(notice));
}

void noteAppearance(const std::shared_ptr<BossNotice>& notice) {
  constexpr size_t mostRecent = 5;
  ModSettings& settings = ModSettings::getInstance();
  if (!Client::current().isSecond()) {
    auto& notices = noticesOf(notice->bossName);
    notices.insert(notices.begin(), notice);
  }
  auto& recent = settings.recentAppearances;
  recent.push_back(notice);
  if (recent.size() > mostRecent) recent.erase(recent.begin());
  if (!settings.locateBoss || notice->bossName != settings.locateBossName) return;
  TravelController::getInstance().startTravel(notice->mapId);
  notify("Tự động định vị " + settings.locateBossName);
}

}  // namespace

BossNotice::BossNotice() : appearedAt(Clock::currentTimeMillis()) {}

std::shared_ptr<BossNotice> BossNotice::fromLine(std::string_view line) {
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

void BossNotice::paint(Canvas& g, int right, int y) {
  const bool isHere = toLower(trim(TileMap::getInstance().mapName)) == toLower(trim(mapName));
  const TextFont& font = isHere ? TextFont::smallPink() : TextFont::smallYellow();
  const std::string text = bossName + " - " + mapName + " - " + ageOf(appearedAt) + " <<";
  paintedWidth = font.getWidth(text);
  font.drawStringOutlined(g, text, right, isHere ? y + 2 : y, TextFont::RIGHT, TextFont::smallGray());
}

std::string BossNotice::appearedAgo() const { return ageOf(appearedAt) + " trước"; }

std::string BossNotice::killedAgo() const { return killedAt == 0 ? UNKNOWN : ageOf(killedAt) + " trước"; }

std::string BossNotice::killerText() const { return killerName.empty() ? UNKNOWN : killerName; }

void ModSettings::onServerNotice(std::string_view line) {
  const std::string lower = toLower(line);
  if (contains(lower, "tiêu diệt")) {
    if (!Client::current().isSecond()) noteKill(line);
  } else if (contains(lower, "boss") && contains(lower, "xuất hiện")) {
    if (const auto notice = BossNotice::fromLine(line)) noteAppearance(notice);
  }
}
