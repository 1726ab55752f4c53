#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

struct ClanIcon;
using ClanIconPtr = std::shared_ptr<ClanIcon>;

// A clan's icon, and what its members wear on their backs.
struct ClanIcon {
  int id = 0;
  std::string name;
  std::vector<int> parts;  // small images; the first one is the icon itself
  int goldPrice = 0, gemPrice = 0;

  struct Shared {
    std::map<int, ClanIconPtr> icons;  // by their number
    std::vector<ClanIconPtr> list;     // those that the own clan may take, in the server's order
    std::map<int, ClanIconPtr> table;  // back parts by their number
  };
  static Shared& shared();

  static ClanIconPtr get(int id);  // asks the server for its parts the first time
  static ClanIconPtr find(int id);
};
