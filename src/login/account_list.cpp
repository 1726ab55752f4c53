/*
 * Keeps accounts in one secret record, newest first. Remembering or removing one reads the record
 * again, changes the list and writes it back whole, so the change builds on what another program
 * stored meanwhile.
 */
#include "login/account_list.h"

#include "base/game_util.h"
#include "base/record_store.h"

namespace {

constexpr const char* RECORD = "accManager";
constexpr size_t MOST_ACCOUNTS = 5;

// Accounts stand in the record as name$password, with | between them.
bool canBeStored(const Account& account) {
  // Loading cuts an entry at its first $, so a password may hold one: ann$a$b gives ann and a$b.
  const auto& [username, password] = account;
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
  // A record with no usable entry leaves the list as it was.
  if (!read.empty()) accounts = std::move(read);
}

void AccountList::saveAccounts() {
  std::string text;
  for (const Account& account : accounts) {
    text += (text.empty() ? "" : "|") + account.username + "$" + account.password;
  }
  RecordStore::saveSecret(RECORD, text);
}

void AccountList::rememberAccount(const Account& account) {
  if (!canBeStored(account)) return;
  loadAccounts();  // another program that uses this folder may have stored some
  // An equal entry moves to the front instead of being listed twice.
  std::erase(accounts, account);
  accounts.insert(accounts.begin(), account);
  if (accounts.size() > MOST_ACCOUNTS) accounts.resize(MOST_ACCOUNTS);
  saveAccounts();
}

void AccountList::removeAccount(const Account& account) {
  loadAccounts();
  std::erase(accounts, account);
  saveAccounts();
}
