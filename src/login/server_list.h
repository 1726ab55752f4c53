#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/client.h"

// The servers that the client can play on, the chosen one, and the text they come as:
// "name:host:port:region" for each server, then the region of the texts and the default server, all
// separated by commas.
class ServerList {
 public:
  static ServerList& instance() { return perClient<ServerList>(); }
  ServerList();

  struct Server {
    std::string name, host;
    int port = 0;
    int region = 0;  // 0 home, 1 and 2 global

    std::string address() const;  // "host:port"
    std::string entry() const;    // "name:host:port"
  };
  std::vector<Server> all;  // one is known by its index, as long as the list lasts

  int defaultServer = 0;  // -1: a random one of the region
  int selectedServer = 0;
  std::string builtInList;
  const std::string webAddress;
  // When the first connection fails, the first server of the list is tried.
  bool fallsBack = false;
  void tryFirst();

  int count() const { return static_cast<int>(all.size()); }
  const Server& selected() const { return all.at(selectedServer); }  // the next connection goes there
  const std::string& selectedName() const;                           // empty without servers
  bool isSelected(const std::string& address) const;

  // Reads, stores and connects. Throws BadInput for a text that is no list, and changes nothing then.
  void parseServerList(std::string_view text);
  // The next start reads it; until then the list stays as it is.
  void storeCustomServerList(std::string_view text);
  static bool isServerList(std::string_view text);
  // Reads the list for this run, else the stored one, else the built-in one; then connects.
  void loadStoredServerList();
  // At the very first start: nothing is stored or connected before the player has chosen a server.
  void readFirstList();
  // The name of the record with the chosen server's index. A list for one run has a record of its own.
  static const char* choiceRecord();
  static bool wasEverChosen();
  // Selects the stored server, or the default one when that is not in the list, and stores a new choice.
  void chooseServer();
  void rememberChoice() const;

 private:
  struct Parsed;
  static Parsed parse(std::string_view text);
  void take(Parsed list);
  // Where a server of an earlier list is now: by name and address, else by one of them, else by its place.
  int find(const std::string& entry, int place) const;
  int randomOfRegion(int region) const;
};
