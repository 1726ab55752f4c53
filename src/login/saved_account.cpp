#include "login/saved_account.h"

#include <map>
#include <optional>
#include <utility>

#include "base/client.h"
#include "base/record_store.h"
#include "login/server_list.h"
#include "texts/text_table.h"
#include "ui/game_canvas.h"
#include "world/char/char.h"

namespace {

struct Unstored {
  std::optional<Account> account;
  std::map<std::string, std::string> guests;  // by their record
};

std::string guestRecord() { return "userAo" + std::to_string(ServerList::instance().selectedServer); }

}  // namespace

std::string SavedAccount::name() {
  const auto& unstored = perClient<Unstored>().account;
  return unstored ? unstored->username : RecordStore::loadString("acc").value_or("");
}

Account SavedAccount::load() {
  const auto& unstored = perClient<Unstored>().account;
  return unstored ? *unstored : Account{name(), RecordStore::loadSecret("pass").value_or("")};
}

bool SavedAccount::save(const Account& account) {
  const bool isStored =
      RecordStore::saveString("acc", account.username) && RecordStore::saveSecret("pass", account.password);
  perClient<Unstored>().account = isStored ? std::nullopt : std::optional(account);
  return isStored;
}

std::string SavedAccount::guest() {
  const auto& unstored = perClient<Unstored>().guests;
  const auto found = unstored.find(guestRecord());
  return found != unstored.end() ? found->second : RecordStore::loadString(guestRecord()).value_or("");
}

bool SavedAccount::saveGuest(const std::string& name) {
  const bool isStored = RecordStore::saveString(guestRecord(), name);
  auto& unstored = perClient<Unstored>().guests;
  unstored.erase(guestRecord());
  if (!isStored) unstored[guestRecord()] = name;
  return isStored;
}

void SavedAccount::tellNothingSaved(std::function<void()> ok) {
  GameCanvas& canvas = GameCanvas::instance();
  Char::shared().globalPause = false;            // the waiting picture would cover it
  if (!ok) ok = [&canvas] { canvas.endDlg(); };  // and the menu goes on connecting
  canvas.startOKDlg(TextTable::instance().nothingSaved + "\n" + RecordStore::folder(), std::move(ok));
}
