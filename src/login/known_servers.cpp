#include "login/known_servers.h"

#include <algorithm>
#include <functional>
#include <set>

#include "base/game_util.h"
#include "base/process.h"
#include "base/record_store.h"
#include "graphics/text_font.h"

namespace {

using Place = KnownServers::Place;
using Places = std::vector<Place>;

constexpr const char *RECORD = "serverPlaces", *RECORD_OF_RUNS = "serverPlacesOfRuns";

bool isOwnList() { return MachineSettings::instance().serversOfThisRun.empty(); }

const char* recordToWrite() { return isOwnList() ? RECORD : RECORD_OF_RUNS; }

// Places are stored as name:host:port. Earlier versions wrote more behind that. The record is read each time,
// for another program that uses this folder may have changed it.
Places load(const char* record) {
  Places places;
  for (const std::string& entry : GameUtil::split(RecordStore::loadShared(record).value_or(""), ",")) {
    const std::vector<std::string> parts = GameUtil::split(entry, ":");
    if (parts.size() >= 3) places.push_back({parts[0], parts[1] + ":" + parts[2]});
  }
  return places;
}

Places loadAll() {
  Places places = load(recordToWrite());
  if (!isOwnList()) std::ranges::copy(load(RECORD), std::back_inserter(places));
  return places;
}

void change(const std::function<void(Places&)>& work) {
  Places places = load(recordToWrite());
  const Places before = places;
  work(places);
  if (places == before) return;
  std::string text;
  for (const Place& place : places) text += (text.empty() ? "" : ",") + place.name + ":" + place.address;
  RecordStore::saveShared(recordToWrite(), text);
}

bool has(const Places& places, const Place& place) {
  return std::ranges::find(places, place) != places.end();
}

bool isOf(const Place& place, const std::string& name) {
  return place.name == name || TextFont::lookOf(place.name) == TextFont::lookOf(name);
}

}  // namespace

std::vector<std::string> KnownServers::addressesOf(const std::string& name) {
  std::vector<std::string> addresses;
  for (const Place& place : loadAll()) {
    if (isOf(place, name)) addresses.push_back(place.address);
  }
  return addresses;
}

void KnownServers::remember(const std::string& name, const std::string& address) {
  const Places known = loadAll();
  const auto alike = std::ranges::find_if(known, [&](const Place& place) { return isOf(place, name); });
  const Place place{alike == known.end() ? name : alike->name, address};
  change([&](Places& places) {
    std::erase(places, place);
    places.insert(places.begin(), place);
  });
}

void KnownServers::hear(const std::string& sender, const Places& servers) {
  constexpr int mostAddresses = 20;  // of one name
  const Places known = loadAll();
  change([&](Places& places) {
    for (const Place& server : servers) {
      const bool isItsOwn = has(known, {server.name, sender});
      if (isItsOwn && !has(places, server) &&
          std::ranges::count(places, server.name, &Place::name) < mostAddresses)
        places.push_back(server);
    }
  });
}

void KnownServers::adopt(const Places& ownList) {
  const Places known = loadAll();
  const auto isKnown = [&](const Place& server) { return has(known, server); };
  if (std::ranges::none_of(ownList, isKnown)) return;
  std::set<std::string> looks;
  for (const Place& place : known) looks.insert(TextFont::lookOf(place.name));
  change([&](Places& places) {
    for (const Place& server : ownList) {
      if (!isKnown(server) && !looks.contains(TextFont::lookOf(server.name))) places.push_back(server);
    }
  });
}

std::vector<std::string> KnownServers::ownersAt(const std::string& name, const std::string& address) {
  const Places known = isOwnList() ? loadAll() : Places();
  const auto place = std::ranges::find_if(
      known, [&](const Place& each) { return each.address == address && isOf(each, name); });
  return place == known.end() ? std::vector{address} : std::vector{place->name, address};
}
