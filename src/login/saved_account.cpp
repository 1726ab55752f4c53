#include "login/saved_account.h"

#include <map>
#include <optional>
#include <utility>
#include <vector>

#include "base/client.h"
#include "base/process.h"
#include "base/record_store.h"
#include "login/server_list.h"
#include "net/session/server_profile.h"
#include "texts/text_table.h"
#include "ui/game_canvas.h"

namespace {

struct Known {
  std::optional<Account> account;
  std::map<std::string, std::string> guests;  // by their record
};

constexpr const char* OLD_GUESTS = "userAo";

// The records that may hold the quick-play account of a server. The first that exists counts.
std::vector<std::string> guestRecords(int server) {
  const ServerList& servers = ServerList::instance();
  if (server >= servers.count()) return {};
  const ServerList::Server& of = servers.all.at(server);
  std::vector<std::string> records;
  for (const std::string& owner : KnownServers::ownersAt(of.name, of.address()))
    records.push_back("userAo:" + owner);
  return records;
}

std::vector<std::string> guestRecords() { return guestRecords(ServerList::instance().selectedServer); }

std::optional<std::string> storedGuest(const std::vector<std::string>& records) {
  for (const std::string& record : records) {
    if (auto name = RecordStore::loadString(record)) return name;
  }
  return std::nullopt;
}

}  // namespace

Account SavedAccount::next() {
  if (!name().empty()) return load();
  const std::string quick = guest();
  return quick.empty() ? Account() : Account{quick, ServerProfile::GUEST_PASSWORD};
}

std::string SavedAccount::name() {
  auto& known = perClient<Known>().account;
  if (known) return known->username;
  const std::string read = RecordStore::loadString("acc").value_or("");
  if (read.empty()) known = Account();
  return read;
}

Account SavedAccount::load() {
  const std::string account = name();
  auto& known = perClient<Known>().account;
  if (known) return *known;
  const Account read = {account, RecordStore::loadSecret("pass").value_or("")};
  if (!read.password.empty()) known = read;  // else the key service may still be locked
  return read;
}

bool SavedAccount::save(const Account& account) {
  perClient<Known>().account = account;
  return RecordStore::saveString("acc", account.username) &&
         RecordStore::saveSecret("pass", account.password);
}

// An account that another program has stored in this folder stays.
void SavedAccount::clear() {
  if (!name().empty()) save({});
}

std::string SavedAccount::guest() {
  auto& known = perClient<Known>().guests;
  for (const std::string& record : guestRecords()) {
    if (const auto found = known.find(record); found != known.end()) return found->second;
    const auto read = RecordStore::loadString(record);
    if (!read) continue;
    if (!read->empty()) known[record] = *read;
    return *read;
  }
  return "";
}

bool SavedAccount::saveGuest(const std::string& name) {
  const std::vector<std::string> records = guestRecords();
  for (const std::string& record : records) {
    perClient<Known>().guests[record] = name;
    if (RecordStore::loadString(record) != name) RecordStore::saveString(record, name);
  }
  return storedGuest(records) == name;
}

// Their places are those of the player's own list, so they are adopted once, before that list changes. With a
// list for one run nobody knows which list they were stored for: that is tried at each start.
void SavedAccount::adoptGuests() {
  const bool isOwnList = MachineSettings::instance().serversOfThisRun.empty();
  if (isOwnList && RecordStore::loadInt(OLD_GUESTS) != -1) return;
  const ServerList& servers = ServerList::instance();
  for (int place = 0; place < servers.count(); place++) {
    const auto old = RecordStore::loadString(OLD_GUESTS + std::to_string(place));
    if (!old) continue;
    const std::vector<std::string> records = guestRecords(place);
    if (storedGuest(records)) continue;
    for (const std::string& record : records) RecordStore::saveString(record, *old);
  }
  if (isOwnList) RecordStore::saveInt(OLD_GUESTS, 1);
}

void SavedAccount::tellNothingSaved(std::function<void()> ok) {
  GameCanvas& canvas = GameCanvas::instance();
  if (!ok) ok = [&canvas] { canvas.endDlg(); };  // the menu goes on connecting
  canvas.startOKDlg(TextTable::instance().nothingSaved + "\n" + RecordStore::folder(), std::move(ok));
}
