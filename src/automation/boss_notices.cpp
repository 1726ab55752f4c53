/*
 * Sorts the server's lines into kills and appearances and records them in ModSettings. An
 * appearance is parsed by BossNotice::fromLine, goes into the list of its boss and into a short
 * list of recent ones, and starts a journey if locate has made that boss the goal. A kill is
 * written into the latest notice of its boss.
 */
#include "automation/boss_notices.h"

#include <algorithm>

#include "automation/boss_notice.h"
#include "automation/mod_settings.h"
#include "automation/numbers.h"
#include "automation/travel/travel_controller.h"
#include "base/clock.h"
#include "base/game_util.h"
#include "engine/utf8.h"
#include "texts/map_names.h"
#include "world/talk/notice.h"

namespace {

bool contains(const std::string& text, std::string_view words) { return text.find(words) != text.npos; }

// The first call for a name appends an empty list, so the result can be filled at once. Don't keep
// the reference over a call with another name, which may append and move the entries.
std::vector<std::shared_ptr<BossNotice>>& noticesOf(const std::string& bossName) {
  auto& map = ModSettings::instance().bossNoticeMap;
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
  // The front is the latest appearance, since noteAppearance inserts there; without one, a notice
  // is made from the kill alone.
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
  ModSettings& settings = ModSettings::instance();
  auto& notices = noticesOf(notice->bossName);
  notices.insert(notices.begin(), notice);
  auto& recent = settings.recentAppearances;
  recent.push_back(notice);
  // Here the newest stands last, unlike in the list of its boss; a sixth notice pushes out the
  // oldest.
  if (recent.size() > mostRecent) recent.erase(recent.begin());
  if (!settings.locateBoss || notice->bossName != settings.locateBossName) return;
  TravelController::instance().startTravel(notice->mapId);
  notify("Tự động định vị " + settings.locateBossName);
}

}  // namespace

void BossNotices::onServerNotice(std::string_view line) {
  const std::string lower = toLower(line);
  // Lower case serves just these tests: the parsers get the line as it came, since fromLine looks
  // for "BOSS " in capitals. A line that tells of a kill is never read as an appearance.
  if (contains(lower, "tiêu diệt")) {
    noteKill(line);
  } else if (contains(lower, "boss") && contains(lower, "xuất hiện")) {
    if (const auto notice = BossNotice::fromLine(line)) noteAppearance(notice);
  }
}

std::string BossNotices::withoutPicture(std::string line) {
  constexpr std::string_view mark = "BOSS ";
  const size_t start = line.find(mark), number = start + mark.size(), bar = line.find('|');
  if (start == line.npos || bar == line.npos || bar < number) return line;
  // In "BOSS 7|A" the number starts at 5 and the bar is at 6, so two characters go and "BOSS A" is
  // left.
  if (parseInt(std::string_view(line).substr(number, bar - number))) line.erase(number, bar + 1 - number);
  return line;
}

int BossNotices::mapIdByName(std::string_view mapName) {
  const std::string wanted = toLower(trim(std::string(mapName)));
  // Counting down gives the highest id when several maps share a name; testing before the
  // decrement lets id 0 have its turn.
  for (size_t id = MAP_NAMES.size(); id-- > 0;) {
    if (toLower(MAP_NAMES[id]) == wanted) return static_cast<int>(id);
  }
  return -1;
}

void BossNotices::locate(const std::string& bossName) {
  ModSettings& settings = ModSettings::instance();
  settings.locateBoss = true;
  settings.locateBossName = bossName;
  notify("Định vị BOSS [Bật]");
  notify("Tự động di chuyển đến " + bossName + " khi xuất hiện");
}
