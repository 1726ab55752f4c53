#include "login/known_servers.h"

#include <algorithm>
#include <vector>

#include "base/game_util.h"
#include "base/record_store.h"
#include "graphics/text_font.h"

namespace {

constexpr const char* RECORD = "serverPlaces";  // name:host:port, separated by commas

// Read each time, for the other client and other programs write it, too.
std::string load() { return RecordStore::loadShared(RECORD).value_or(""); }

// Names that look alike count as one.
std::vector<std::string> addressesOf(const std::string& name) {
  const std::string look = TextFont::lookOf(name);
  std::vector<std::string> addresses;
  for (const std::string& place : GameUtil::split(load(), ",")) {
    const std::vector<std::string> parts = GameUtil::split(place, ":");  // earlier versions wrote a fourth
    if (parts.size() < 3) continue;
    const bool isMeant = parts[0] == name || TextFont::lookOf(parts[0]) == look;
    if (isMeant) addresses.push_back(parts[1] + ":" + parts[2]);
  }
  return addresses;
}

bool contains(const std::vector<std::string>& addresses, const std::string& address) {
  return std::ranges::find(addresses, address) != addresses.end();
}

}  // namespace

bool KnownServers::isAt(const std::string& name, const std::string& address) {
  const std::vector<std::string> addresses = addressesOf(name);
  return addresses.empty() || contains(addresses, address);
}

void KnownServers::remember(const std::string& name, const std::string& address) {
  if (contains(addressesOf(name), address)) return;
  const std::string known = load();
  RecordStore::saveShared(RECORD, name + ":" + address + (known.empty() ? "" : ",") + known);
}
