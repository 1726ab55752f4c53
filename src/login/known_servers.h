#pragma once

#include <string>

// Where the player has met the servers that he knows, by their names; both clients share it. When a known
// name leads to any other address, a stranger may be behind it, and he is asked before an account goes there.
class KnownServers {
 public:
  static bool isAt(const std::string& name, const std::string& address);      // or the name is new
  static void remember(const std::string& name, const std::string& address);  // "host:port"
};
