/*
 * Turns the text of a server list into servers and keeps the player's choice through changes of
 * that list and restarts. Text goes through parse, which checks all of it, and then through take,
 * which replaces the servers; a bad text therefore throws while the old list is still whole. The
 * choice is stored both as an index and as an entry text, and find uses the two together to locate
 * the server in another list.
 */
#include "login/server_list.h"

#include <algorithm>
#include <charconv>

#include "base/bad_input.h"
#include "base/game_util.h"
#include "base/guarded.h"
#include "base/process.h"
#include "base/record_store.h"
#include "base/text_scrambler.h"
#include "engine/utf8.h"
#include "login/loading_screen.h"
#include "net/session/server_profile.h"
#include "texts/text_table.h"

namespace {

constexpr std::string_view LIST_RECORD = "VTlink2";
constexpr std::string_view LIST_KEY = "vantaro-servers";

// The whole trimmed text must be one number: an empty text, "12x", a value too large for int and
// one outside the range all end as BadInput.
int parseNumber(const std::string& text, int least, int most) {
  const std::string digits = trim(text);
  int value = 0;
  const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value);
  if (error != std::errc() || end != digits.data() + digits.size() || value < least || value > most) {
    throw BadInput("server list: \"" + text + "\" is no fitting number");
  }
  return value;
}

constexpr const char *CHOICE = "svselect", *CHOICE_OF_THIS_RUN = "svrun";

std::string choiceEntryRecord() { return std::string(ServerList::choiceRecord()) + ":"; }

const std::string& listOfThisRun() { return MachineSettings::instance().serversOfThisRun; }

void writeList(std::string_view text) {
  const std::string record(LIST_RECORD), scrambled = TextScrambler::scramble(text, LIST_KEY);
  RecordStore::saveString(record, scrambled);
  RecordStore::saveStringSecond(record, scrambled);  // or that one would not find a server that has moved
}

}  // namespace

struct ServerList::Parsed {
  std::vector<Server> servers;
  int textRegion = 0, defaultServer = 0;
};

ServerList::ServerList() : builtInList(ServerProfile::SERVER_ADDRESS), webAddress(ServerProfile::HOST_NAME) {}

std::string ServerList::Server::address() const { return host + ":" + std::to_string(port); }

std::string ServerList::Server::entry() const { return name + ":" + address(); }

// Checks the index first, because selected() throws for one outside the list. The empty name is
// static since a reference to it is returned.
const std::string& ServerList::selectedName() const {
  static const std::string none;
  return selectedServer >= 0 && selectedServer < count() ? selected().name : none;
}

bool ServerList::isSelected(const std::string& address) const {
  return selectedServer >= 0 && selectedServer < count() && selected().address() == address;
}

// Needs a list with at least one server, as rememberChoice reads the selected one.
void ServerList::tryFirst() {
  selectedServer = 0;
  rememberChoice();
}

// Returns `place` unchanged when nothing matches, even if it lies outside the list, so callers
// check the range afterwards.
int ServerList::find(const std::string& entry, int place) const {
  const size_t nameEnd = entry.find(':');
  if (nameEnd == entry.npos) return place;
  const std::string name = entry.substr(0, nameEnd), address = entry.substr(nameEnd + 1);
  const auto likeness = [&](int server) {
    if (server < 0 || server >= count()) return 0;
    // A matching name counts 2 and a matching address 1. If the server at `place` has only the
    // address and another has only the name, the other wins with 2 to 1. On a tie `place` stays,
    // else the earliest match.
    return 2 * (all[server].name == name) + (all[server].address() == address);
  };
  int found = place;
  for (int i = 0; i < count(); i++) {
    if (likeness(i) > likeness(found)) found = i;
  }
  return found;
}

ServerList::Parsed ServerList::parse(std::string_view text) {
  constexpr size_t mostServers = 200, others = 2;
  constexpr size_t longest = 300;  // text of one server, so that the records of servers stay small
  const std::vector<std::string> fields = GameUtil::split(trim(std::string(text)), ",");
  // The last two fields are no servers, so the shortest list has three: "A:h:1000:1,0,-1" is one
  // server of region 1, text region 0 and a random default.
  if (fields.size() <= others) throw BadInput("server list without a server");
  if (fields.size() > mostServers + others) throw BadInput("server list without an end");

  Parsed list;
  list.defaultServer = parseNumber(fields.back(), -1, 127);
  list.textRegion = parseNumber(fields[fields.size() - 2], -128, 127);
  for (size_t i = 0; i + 2 < fields.size(); i++) {
    const std::vector<std::string> parts = GameUtil::split(trim(fields[i]), ":");
    if (parts.size() < 4 || parts[1].empty() || fields[i].size() > longest)
      throw BadInput("server list: \"" + fields[i] + "\" is no server");
    list.servers.push_back(
        {parts[0], parts[1], parseNumber(parts[2], 1, 65535), parseNumber(parts[3], 0, 2)});
  }
  return list;
}

void ServerList::take(Parsed list) {
  // The entry must be read before `all` is replaced, since the index means something only in the
  // old list.
  const std::string chosen = selectedName().empty() ? "" : selected().entry();
  all = std::move(list.servers);
  defaultServer = list.defaultServer;
  selectedServer = find(chosen, selectedServer);
  if (selectedServer >= count()) selectedServer = 0;
  TextTable::instance().load(list.textRegion);
}

void ServerList::parseServerList(std::string_view text) {
  Parsed list = parse(text);
  if (!all.empty()) rememberChoice();  // another program may have stored its own since
  take(std::move(list));
  fallsBack = true;
  // A list given for this run leaves the stored one alone, even when the server sends a newer one.
  if (listOfThisRun().empty()) writeList(text);
  LoadingScreen::chooseServerAndConnect();
}

void ServerList::storeCustomServerList(std::string_view text) {
  writeList(text);
  LoadingScreen::chooseServerAndConnect();
}

bool ServerList::isServerList(std::string_view text) {
  try {
    parse(text);
    return true;
  } catch (const BadInput&) {
    return false;
  }
}

// Only the stored list has a fallback: when it is missing or unreadable, the built-in one takes
// its place in memory and in the store. A bad list given for this run throws BadInput to the
// caller.
void ServerList::loadStoredServerList() {
  if (const std::string& given = listOfThisRun(); !given.empty()) {
    take(parse(given));
  } else {
    const std::string record = RecordStore::loadString(std::string(LIST_RECORD)).value_or("");
    const auto takeRecord = [&] { take(parse(TextScrambler::unscramble(record, LIST_KEY))); };
    if (record.empty() || !guarded("stored server list", takeRecord)) {
      take(parse(builtInList));
      fallsBack = true;
      writeList(builtInList);
    }
  }
  LoadingScreen::chooseServerAndConnect();
}

void ServerList::readFirstList() {
  const std::string& given = listOfThisRun();
  take(parse(given.empty() ? builtInList : given));
  fallsBack = true;
}

const char* ServerList::choiceRecord() { return listOfThisRun().empty() ? CHOICE : CHOICE_OF_THIS_RUN; }

// An index of -1 counts as no choice. Both records are asked, so a choice made in a run with its
// own list counts as well.
bool ServerList::wasEverChosen() {
  return Client::current().isSecond() || RecordStore::loadInt(CHOICE) != -1 ||
         RecordStore::loadInt(CHOICE_OF_THIS_RUN) != -1;
}

void ServerList::chooseServer() {
  // The first time, the second client goes where the first one is. From then on it has a place of its own.
  const std::string ofFirst = RecordStore::loadShared(choiceEntryRecord()).value_or("");
  const std::string chosen = RecordStore::loadString(choiceEntryRecord()).value_or(ofFirst);
  const int place = RecordStore::loadInt(choiceRecord());
  // The entry outweighs the index: if the server stored at place 2 is now at 0, 0 is selected.
  // Without a stored choice the place is -1 and the default below applies.
  selectedServer = find(chosen, place);
  if (selectedServer < 0 || selectedServer >= count()) {
    selectedServer = defaultServer >= 0 ? defaultServer : randomOfRegion(TextTable::instance().regionIndex);
    if (selectedServer >= count()) selectedServer = 0;
  }
  // Writes only if the index moved or the server's name or address changed. For a second client
  // that has just followed the first, the missing index differs, so it gets its own record here.
  if (selectedServer != place || selected().entry() != chosen) rememberChoice();
}

void ServerList::rememberChoice() const {
  RecordStore::saveInt(choiceRecord(), selectedServer);
  RecordStore::saveString(choiceEntryRecord(), selected().entry());
}

// Falls back to the first server when the region has none.
int ServerList::randomOfRegion(int region) const {
  std::vector<int> servers;
  for (int i = 0; i < count(); i++) {
    if (all[i].region == region) servers.push_back(i);
  }
  return servers.empty() ? 0 : servers[GameUtil::randomBelow(static_cast<int>(servers.size()))];
}
