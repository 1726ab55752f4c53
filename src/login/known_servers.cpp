#include "login/known_servers.h"

#include <algorithm>

#include "base/game_util.h"
#include "base/process.h"
#include "base/record_store.h"
#include "graphics/text_font.h"

namespace {

using Place = KnownServers::Place;
using Places = std::vector<Place>;

constexpr const char* RECORD = "serverPlaces";

// A place is stored as name:host:port, followed by :host:port when the server has moved. The record is read
// each time, for another program that uses this folder may have changed it.
Places load() {
  Places places;
  for (const std::string& entry : GameUtil::split(RecordStore::loadShared(RECORD).value_or(""), ",")) {
    const std::vector<std::string> parts = GameUtil::split(entry, ":");
    if (parts.size() < 3) continue;
    const std::string movedTo = parts.size() < 5 ? "" : parts[3] + ":" + parts[4];
    places.push_back({parts[0], parts[1] + ":" + parts[2], movedTo});
  }
  return places;
}

void save(const Places& places) {
  std::string text;
  for (const Place& place : places) {
    text += (text.empty() ? "" : ",") + place.name + ":" + place.address;
    if (!place.movedTo.empty()) text += ":" + place.movedTo;
  }
  RecordStore::saveShared(RECORD, text);
}

bool isOf(const Place& place, const std::string& name) { return TextFont::looksAlike(place.name, name); }

Place* find(Places& places, const std::string& name, const std::string& address) {
  const auto found = std::ranges::find_if(
      places, [&](const Place& place) { return place.address == address && isOf(place, name); });
  return found == places.end() ? nullptr : &*found;
}

}  // namespace

std::vector<std::string> KnownServers::addressesOf(const std::string& name) {
  std::vector<std::string> addresses;
  for (const Place& place : load()) {
    if (isOf(place, name)) addresses.push_back(place.address);
  }
  return addresses;
}

bool KnownServers::isKnown(const std::string& name, const std::string& address) {
  Places places = load();
  return find(places, name, address);
}

void KnownServers::remember(const std::string& name, const std::string& address) {
  Places places = load();
  const Places before = places;
  const auto alike = std::ranges::find_if(places, [&](const Place& place) { return isOf(place, name); });
  Place known{alike == places.end() ? name : alike->name, address};
  if (Place* const found = find(places, name, address)) {
    known = *found;
    places.erase(places.begin() + (found - places.data()));
  }
  places.insert(places.begin(), known);
  if (places != before) save(places);
}

void KnownServers::hear(const std::string& sender, const Places& servers) {
  constexpr int mostAddresses = 20;  // of one name
  Places places = load();
  const Places before = places;
  for (const Place& speaker : before) {
    if (speaker.address != sender) continue;
    std::string first;
    bool isStillThere = false;
    for (const Place& server : servers) {
      if (!isOf(speaker, server.name)) continue;
      if (first.empty()) first = server.address;
      isStillThere |= server.address == sender;
      if (Place* const known = find(places, speaker.name, server.address)) {
        known->movedTo.clear();
      } else if (std::ranges::count(places, speaker.name, &Place::name) < mostAddresses) {
        places.push_back({speaker.name, server.address});
      }
    }
    if (!isStillThere) find(places, speaker.name, sender)->movedTo = first;
  }
  if (places != before) save(places);
}

void KnownServers::adopt(const Places& ownList) {
  Places places = load();
  const auto isPlayed = [&](const Place& server) { return find(places, server.name, server.address); };
  if (std::ranges::none_of(ownList, isPlayed)) return;
  const Places before = places;
  for (const Place& server : ownList) {
    const auto isSame = [&](const Place& place) { return isOf(place, server.name); };
    if (std::ranges::none_of(before, isSame)) places.push_back(server);
  }
  if (places != before) save(places);
}

std::string KnownServers::whereNow(const std::string& name, std::string address) {
  Places places = load();
  for (size_t moves = 0; moves < places.size(); moves++) {
    const Place* const place = find(places, name, address);
    if (!place || place->movedTo.empty()) break;
    address = place->movedTo;
  }
  return address;
}

std::vector<std::string> KnownServers::ownersAt(const std::string& name, const std::string& address) {
  Places places = load();
  const bool isOwnList = MachineSettings::instance().serversOfThisRun.empty();
  const Place* const known = isOwnList ? find(places, name, address) : nullptr;
  return known ? std::vector{known->name, address} : std::vector{address};
}
