#pragma once

#include <string>
#include <vector>

#include "base/client.h"
#include "login/saved_account.h"

// The last five accounts, offered on the login form.
class AccountList {
 public:
  static AccountList& instance() { return perClient<AccountList>(); }

  // Newest first: of two entries with one name, the automatic login takes the first for its password.
  std::vector<Account> accounts;

  void loadAccounts();
  void saveAccounts();
  void rememberAccount(const Account& account);
  void removeAccount(const Account& account);
};
