/*
 * Keeps a single account in the record store, the password as a secret; a record that is missing
 * reads as empty.
 */
#include "ui/login/saved_account.h"

#include "base/record_store.h"

std::string SavedAccount::name() { return RecordStore::loadString("acc").value_or(""); }

Account SavedAccount::load() { return {name(), RecordStore::loadSecret("pass").value_or("")}; }

void SavedAccount::save(const Account& account) {
  RecordStore::saveString("acc", account.username);
  RecordStore::saveSecret("pass", account.password);
}
