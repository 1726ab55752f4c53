#pragma once

#include <string>
#include <vector>

// Where each server is, by its name, and where it was: somebody else may have that address by now. When a
// known name leads to any other place than its own, a stranger may be behind it, and the player is asked.
// What is learned with a list for one run counts in such runs only: there a friend's server may have the name
// of the player's own.
class KnownServers {
 public:
  struct Place {
    std::string name, address;  // "host:port"
    bool isLeft = false;        // the server has gone from there
    bool operator==(const Place&) const = default;
  };

  // The latest comes first, and what is left last; none for a new name. Names that look alike count as one.
  static std::vector<Place> placesOf(const std::string& name);
  static bool isAt(const std::string& name, const std::string& address);  // or the name is new
  static bool hasLeft(const std::string& name, const std::string& address);
  // An account goes there, so the server has left its other places. Those that `list`, the player's own,
  // names as well are further machines of that name, and stay as they are.
  static void remember(const std::string& name, const std::string& address,
                       const std::vector<Place>& list = {});
  // The server at `sender`, where the player has logged in, tells where servers are or will be. It speaks for
  // its own name only, and only where it has not left.
  static void hear(const std::string& sender, const std::vector<Place>& servers);
  // Once the player has played on a server of his own list, the others of that list are known, too: no later
  // list can use their names for other addresses unnoticed.
  static void adopt(const std::vector<Place>& ownList);

  // What belongs to a server is stored under each of these: its name, if that is known at this address, and
  // the address, unless another server has left it.
  static std::vector<std::string> ownersAt(const std::string& name, const std::string& address);
};
