#pragma once

#include <string>
#include <vector>

// Which addresses each server has, as far as the player has trusted them. A name that leads somewhere else is
// a stranger's, until the player says that it isn't.
class KnownServers {
 public:
  struct Place {
    std::string name, address;  // "host:port"
    std::string movedTo;        // the address that this one has named since; else empty
    bool operator==(const Place&) const = default;
  };

  // Names are one when they look alike. The latest comes first; empty for a name that is new.
  static std::vector<std::string> addressesOf(const std::string& name);
  static bool isKnown(const std::string& name, const std::string& address);
  static void remember(const std::string& name, const std::string& address);
  // The server at `sender`, where the player has logged in, tells where servers are. It speaks for its own
  // name only.
  static void hear(const std::string& sender, const std::vector<Place>& servers);
  // What the player's own list calls by a name keeps it, once he has played by that list.
  static void adopt(const std::vector<Place>& ownList);
  static std::string whereNow(const std::string& name, std::string address);

  // Under which names the things of a server are kept: its own where it is known at this address, and the
  // address.
  static std::vector<std::string> ownersAt(const std::string& name, const std::string& address);
};
