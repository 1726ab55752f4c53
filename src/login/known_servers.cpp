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

// Places are stored as name:host:port, with a word behind them where the server has not left. Earlier
// versions wrote other things there, or nothing: then it is at the latest place. The record is read each
// time, for another program that uses this folder may have changed it.
constexpr const char* THERE = "there";

Places load(const char* record) {
  Places places;
  for (const std::string& entry : GameUtil::split(RecordStore::loadShared(record).value_or(""), ",")) {
    const std::vector<std::string> parts = GameUtil::split(entry, ":");
    if (parts.size() < 3) continue;
    const bool isThere = parts.size() == 4 && parts[3] == THERE;
    places.push_back({parts[0], parts[1] + ":" + parts[2], !isThere});
  }
  for (Place& place : places) {
    const auto isThere = [&](const Place& other) { return other.name == place.name && !other.isLeft; };
    if (std::ranges::none_of(places, isThere)) place.isLeft = false;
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
  for (const auto& [name, address, isLeft] : places) {
    text += (text.empty() ? "" : ",") + name + ":" + address;
    if (!isLeft) text += std::string(":") + THERE;
  }
  RecordStore::saveShared(recordToWrite(), text);
}

auto find(auto& places, const Place& wanted) {
  return std::ranges::find_if(places, [&](const Place& place) {
    return place.name == wanted.name && place.address == wanted.address;
  });
}

bool isOf(const Place& place, const std::string& name) {
  return place.name == name || TextFont::lookOf(place.name) == TextFont::lookOf(name);
}

}  // namespace

Places KnownServers::placesOf(const std::string& name) {
  Places places = loadAll();
  std::erase_if(places, [&](const Place& place) { return !isOf(place, name); });
  std::stable_partition(places.begin(), places.end(), [](const Place& place) { return !place.isLeft; });
  return places;
}

bool KnownServers::isAt(const std::string& name, const std::string& address) {
  const Places places = placesOf(name);
  const auto isHere = [&](const Place& place) { return place.address == address && !place.isLeft; };
  return places.empty() || std::ranges::any_of(places, isHere);
}

bool KnownServers::hasLeft(const std::string& name, const std::string& address) {
  const Places places = placesOf(name);
  return std::ranges::find(places, address, &Place::address) != places.end() && !isAt(name, address);
}

void KnownServers::remember(const std::string& name, const std::string& address, const Places& list) {
  const Places known = placesOf(name);
  const Place place{known.empty() ? name : known.front().name, address};
  if (!known.empty() && known.front() == place) return;  // what it has said there still counts
  const auto isListed = [&](const Place& old) {
    return std::ranges::any_of(
        list, [&](const Place& each) { return each.address == old.address && isOf(each, old.name); });
  };
  change([&](Places& places) {
    if (const auto old = find(places, place); old != places.end()) places.erase(old);
    for (Place& old : places) old.isLeft |= isOwnList() && isOf(old, name) && !isListed(old);
    places.insert(places.begin(), place);
  });
}

void KnownServers::hear(const std::string& sender, const Places& servers) {
  constexpr int mostAddresses = 20;  // of one name
  Places told = servers;
  const Places known = loadAll();
  std::erase_if(told, [&](const Place& server) {
    return std::ranges::find(known, Place{server.name, sender}) == known.end();
  });
  change([&](Places& places) {
    for (const Place& server : told) {
      // The new machine may not be up yet: until then the server is where it says that.
      for (Place& old : places) old.isLeft |= isOwnList() && old.name == server.name && old.address != sender;
    }
    for (const Place& server : told) {
      if (const auto old = find(places, server); old != places.end()) {
        old->isLeft = false;
      } else if (std::ranges::count(places, server.name, &Place::name) < mostAddresses) {
        places.push_back(server);
      }
    }
  });
}

void KnownServers::adopt(const Places& ownList) {
  const Places known = loadAll();
  const auto isKnown = [&](const Place& server) { return find(known, server) != known.end(); };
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
  Places here = isOwnList() ? loadAll() : Places();
  std::erase_if(here, [&](const Place& place) { return place.address != address; });
  std::vector<std::string> owners;
  const auto itself = std::ranges::find_if(here, [&](const Place& place) { return isOf(place, name); });
  if (itself != here.end()) owners.push_back(itself->name);
  // What lies under the address is still that of a server of another name which has left it.
  const auto isAnothers = [&](const Place& place) { return place.isLeft && !isOf(place, name); };
  if (std::ranges::none_of(here, isAnothers)) owners.push_back(address);
  return owners;
}
