#include "login/saved_account.h"

#include <map>
#include <optional>
#include <utility>

#include "base/client.h"
#include "base/record_store.h"
#include "login/server_list.h"
#include "net/session/server_profile.h"
#include "texts/text_table.h"
#include "ui/game_canvas.h"
#include "world/char/char.h"

namespace {

struct Known {
  std::optional<Account> account;
  std::map<std::string, std::string> guests;  // by their record
};

std::string guestRecord() { return "userAo" + std::to_string(ServerList::instance().selectedServer); }

}  // namespace

Account SavedAccount::next() {
  if (!name().empty()) return load();
  const std::string quick = guest();
  return quick.empty() ? Account() : Account{quick, ServerProfile::GUEST_PASSWORD};
}

std::string SavedAccount::name() {
  const auto& known = perClient<Known>().account;
  return known ? known->username : RecordStore::loadString("acc").value_or("");
}

Account SavedAccount::load() {
  auto& known = perClient<Known>().account;
  if (known) return *known;
  const Account read = {name(), RecordStore::loadSecret("pass").value_or("")};
  if (!read.password.empty()) known = read;  // without one, its place may still be locked
  return read;
}

bool SavedAccount::save(const Account& account) {
  perClient<Known>().account = account;
  return RecordStore::saveString("acc", account.username) &&
         RecordStore::saveSecret("pass", account.password);
}

std::string SavedAccount::guest() {
  auto& known = perClient<Known>().guests;
  if (const auto found = known.find(guestRecord()); found != known.end()) return found->second;
  const std::string read = RecordStore::loadString(guestRecord()).value_or("");
  if (!read.empty()) known[guestRecord()] = read;
  return read;
}

bool SavedAccount::saveGuest(const std::string& name) {
  perClient<Known>().guests[guestRecord()] = name;
  return RecordStore::saveString(guestRecord(), name);
}

void SavedAccount::tellNothingSaved(std::function<void()> ok) {
  GameCanvas& canvas = GameCanvas::instance();
  Char::shared().globalPause = false;            // the waiting picture would cover it
  if (!ok) ok = [&canvas] { canvas.endDlg(); };  // and the menu goes on connecting
  canvas.startOKDlg(TextTable::instance().nothingSaved + "\n" + RecordStore::folder(), std::move(ok));
}
