/*
 * Keeps the accounts a player has used, newest first, and logs in again without the player after a
 * lost connection. Each change to the list rebuilds the commands that show it and then writes the
 * record. The automatic login is a timed step called from the login screens: it looks at the
 * connection and the current screen, takes one action and waits again.
 */
#include "ui/login/account_list.h"

#include <algorithm>

#include "app/game_canvas.h"
#include "automation/mod_controller.h"
#include "automation/mod_settings.h"
#include "base/clock.h"
#include "base/game_util.h"
#include "base/record_store.h"
#include "ui/login/login_menu_screen.h"
#include "ui/login/login_screen.h"
#include "ui/login/select_char_scr.h"

namespace {

constexpr const char* RECORD = "accManager";
constexpr size_t MOST_ACCOUNTS = 5;
constexpr int USE_ACCOUNT = 102, DELETE_ACCOUNT = 103;

// Accounts stand in the record as name$password, with | between them.
bool canBeStored(const std::string& username, const std::string& password) {
  // The first $ ends the name, so a name must not hold one but a password may: ann$x$y is read
  // back as ann and x$y. A | in either would split the entry in two.
  return !username.empty() && !password.empty() && username.find_first_of("$|") == username.npos &&
         password.find('|') == password.npos;
}

}  // namespace

void AccountList::loadAccounts() {
  const auto record = RecordStore::loadSecret(RECORD);
  if (!record) return;
  std::vector<Account> read;
  for (const std::string& entry : GameUtil::split(*record, "|")) {
    const size_t separator = entry.find('$');
    if (separator != entry.npos) read.push_back({entry.substr(0, separator), entry.substr(separator + 1)});
  }
  // A record without a usable entry leaves the accounts in memory as they are.
  if (read.empty()) return;
  accounts = std::move(read);
  buildCommands();
}

void AccountList::saveAccounts() {
  std::string text;
  for (const Account& account : accounts) {
    text += (text.empty() ? "" : "|") + account.username + "$" + account.password;
  }
  RecordStore::saveSecret(RECORD, text);
}

void AccountList::rememberAccount(const std::string& username, const std::string& password) {
  if (!canBeStored(username, password)) return;
  const Account account{username, password};
  // Erasing an equal entry first moves a known account to the front instead of listing it twice.
  // With five others stored, the sixth and oldest drops out.
  std::erase(accounts, account);
  accounts.insert(accounts.begin(), account);
  if (accounts.size() > MOST_ACCOUNTS) accounts.resize(MOST_ACCOUNTS);
  buildCommands();
  saveAccounts();
}

void AccountList::removeAccount(const Account& account) {
  if (const auto found = std::ranges::find(accounts, account); found != accounts.end()) accounts.erase(found);
  buildCommands();
  saveAccounts();
}

// Entry i of both command lists belongs to accounts[i]. The account panel paints by that index, so
// this has to follow every change to accounts.
void AccountList::buildCommands() {
  ModController* automation = &ModController::getInstance();
  loginCommands.clear();
  deleteCommands.clear();
  for (const Account& account : accounts) {
    loginCommands.push_back(std::make_shared<Command>(account.username, automation, USE_ACCOUNT, account));
    loginCommands.back()->setType();
    deleteCommands.push_back(std::make_shared<Command>("Xoá", automation, DELETE_ACCOUNT, account));
    deleteCommands.back()->setSmall();
  }
}

// Restarts the pause and permits one more action; without a state there is no automatic login to
// prepare.
void AutoLoginState::arm() {
  if (!current()) return;
  current()->done = false;
  current()->armedAt = Clock::currentTimeMillis();
}

void AutoLoginState::autoLoginStep() {
  constexpr int pause = 3000, connected = 2, enterGame = 1;
  std::optional<AutoLoginState>& state = current();
  const int64_t now = Clock::currentTimeMillis();
  if (!state || state->done || !ModSettings::getInstance().autoLogin || now - state->armedAt <= pause) return;

  GameCanvas& canvas = GameCanvas::getInstance();
  // The order of the cases matters: without a connection neither the form nor the character
  // selection can act, so the menu comes first and does the connecting.
  if (LoginMenuScreen::shared().connState != connected) {
    LoginMenuScreen::showLoginMenu();
  } else if (canvas.loginScreen && canvas.currentScreen == canvas.loginScreen.get()) {
    canvas.loginScreen->loginWithSavedAccount();
    state->done = true;
  } else if (canvas.currentScreen == canvas.selectCharScreen.get()) {
    canvas.selectCharScreen->perform(enterGame, state->characterId);
    state->done = true;
  } else {
    // On another screen the account is put into the "acc" and "pass" records before the form
    // opens, because the form logs in from those records one step later.
    const auto& accounts = AccountList::getInstance().accounts;
    const auto account = std::ranges::find(accounts, state->accountName, &Account::username);
    if (account != accounts.end()) {
      RecordStore::saveString("acc", account->username);
      RecordStore::saveSecret("pass", account->password);
    }
    canvas.getLoginScreen().switchToMe();
  }
  state->armedAt = now;
}
