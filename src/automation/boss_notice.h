#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

// Where and when a boss showed up, and who killed it.
class BossNotice {
 public:
  BossNotice();
  // From a line of the server; null when it announces no boss.
  static std::shared_ptr<BossNotice> fromLine(std::string_view line);

  std::string bossName, mapName;
  std::string killerName;  // empty until a kill is seen
  int mapId = 0;           // -1: no known map
  int iconId = 0;
  int64_t appearedAt;
  int64_t killedAt = 0;

  std::string line() const;
  std::string appearedAgo() const;
  std::string killedAgo() const;
  std::string killerText() const;
};
