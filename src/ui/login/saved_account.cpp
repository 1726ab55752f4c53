#include "ui/login/saved_account.h"

#include "base/record_store.h"

Account SavedAccount::load() {
  return {RecordStore::loadString("acc").value_or(""), RecordStore::loadSecret("pass").value_or("")};
}

void SavedAccount::save(const Account& account) {
  RecordStore::saveString("acc", account.username);
  RecordStore::saveSecret("pass", account.password);
}
