#pragma once

#include <string>
#include <vector>

// The addresses that the player has trusted, for each server's name. When a list gives a known name another
// address, a stranger may be behind it, and the player is asked. What is learned with a list for one run
// counts in such runs only: there a friend's server may have the name of the player's own.
class KnownServers {
 public:
  struct Place {
    std::string name, address;  // "host:port"
    bool operator==(const Place&) const = default;
  };

  // The latest comes first; none for a new name. Names that look alike count as one.
  static std::vector<std::string> addressesOf(const std::string& name);
  static void remember(const std::string& name, const std::string& address);
  // The server at `sender`, where the player has logged in, tells where servers are. It speaks for its own
  // name only.
  static void hear(const std::string& sender, const std::vector<Place>& servers);
  // Once the player has played on a server of his own list, the others of that list are known, too: no later
  // list can use their names for other addresses unnoticed.
  static void adopt(const std::vector<Place>& ownList);

  // What belongs to a server is stored under each of these: its name, if that is known at this address, and
  // the address.
  static std::vector<std::string> ownersAt(const std::string& name, const std::string& address);
};
