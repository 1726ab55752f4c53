#include "login/saved_account.h"

#include <algorithm>
#include <map>
#include <optional>
#include <utility>
#include <vector>

#include "base/client.h"
#include "base/process.h"
#include "base/record_store.h"
#include "login/account_list.h"
#include "login/known_servers.h"
#include "login/server_list.h"
#include "net/session/server_profile.h"
#include "texts/text_table.h"
#include "ui/game_canvas.h"

namespace {

struct Known {
  std::optional<std::string> name, password;
  std::map<std::string, std::string> guests;  // by their record
};

// The records that may hold the quick-play account of the chosen server, for its name or its address may
// change. The first that exists counts. In a list for one run, a friend's server may have the name of the
// player's own.
std::vector<std::string> guestRecords() {
  const ServerList& servers = ServerList::instance();
  if (servers.all.empty()) return {};
  const std::string &name = servers.selectedName(), address = servers.selected().address();
  const bool isOwnList = MachineSettings::instance().serversOfThisRun.empty();
  std::vector<std::string> records = {"userAo:" + address};
  if (isOwnList && KnownServers::isAt(name, address)) records.insert(records.begin(), "userAo:" + name);
  return records;
}

// Another program may have stored its own account since. Then the list still knows this one.
std::string storedPassword(const std::string& account) {
  if (RecordStore::loadString("acc") == account) return RecordStore::loadSecret("pass").value_or("");
  AccountList& list = AccountList::instance();
  list.loadAccounts();
  const auto entry = std::ranges::find(list.accounts, account, &Account::username);
  return entry == list.accounts.end() ? "" : entry->password;
}

}  // namespace

Account SavedAccount::next() {
  if (!name().empty()) return load();
  const std::string quick = guest();
  return quick.empty() ? Account() : Account{quick, ServerProfile::GUEST_PASSWORD};
}

std::string SavedAccount::name() {
  std::optional<std::string>& name = perClient<Known>().name;
  if (!name) name = RecordStore::loadString("acc").value_or("");
  return *name;
}

Account SavedAccount::load() {
  const std::string account = name();
  std::optional<std::string>& password = perClient<Known>().password;
  if (!password && !account.empty()) {
    const std::string read = storedPassword(account);
    if (!read.empty()) password = read;  // else the key service may still be locked
  }
  return {account, password.value_or("")};
}

bool SavedAccount::save(const Account& account) {
  Known& known = perClient<Known>();
  known.name = account.username;
  known.password = account.password;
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
  std::optional<std::string> stored;
  for (const std::string& record : guestRecords()) {
    perClient<Known>().guests[record] = name;
    if (RecordStore::loadString(record) != name) RecordStore::saveString(record, name);
    if (!stored) stored = RecordStore::loadString(record);
  }
  return stored == name;
}

void SavedAccount::tellNothingSaved(std::function<void()> ok) {
  GameCanvas& canvas = GameCanvas::instance();
  if (!ok) ok = [&canvas] { canvas.endDlg(); };  // the menu goes on connecting
  canvas.startOKDlg(TextTable::instance().nothingSaved + "\n" + RecordStore::folder(), std::move(ok));
}
