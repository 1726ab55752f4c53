#pragma once

#include <string>

// A member of a clan.
struct ClanMember {
  int memberId = 0;
  int head = 0;     // body parts
  int avatar = -1;  // small image; without one the head is painted
  int leg = 0;
  int body = 0;
  std::string name;
  int role = 0;  // a ClanRole
  std::string powerText;
  int beansGiven = 0;
  int beansReceived = 0;
  int clanCapsules = 0;
  int personalCapsules = 0;
  std::string joinedText;

  static std::string roleText(int role);
};
