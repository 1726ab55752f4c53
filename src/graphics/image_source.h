#pragma once

#include <cstdint>
#include <string>
#include <vector>

// Where pictures come from, with the version of each source, as the server tells and as it was stored.
struct ImageSource {
  std::string ID;
  int8_t version = 0;

  struct Shared {
    std::vector<ImageSource> serverSources, storedSources;
  };
  static Shared& shared();

  static void loadStored();
  static void saveServerList();
  // -1 when there is no such source.
  static int storedVersion(const std::string& id);
};
