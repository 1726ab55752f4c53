#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "net/follower_order.h"

namespace practice {

// One slot of a bag, a box or a body.
struct Thing {
  int id = -1;  // item template; -1: the slot is empty
  int quantity = 1;
  std::vector<std::array<int, 2>> options = {};  // option id, value

  explicit operator bool() const { return id >= 0; }
};

// Somebody who follows a character.
struct Follower {
  int64_t power = 0;  // 0: there is nobody
  int order = FollowerOrder::FOLLOW;
  std::vector<Thing> worn = std::vector<Thing>(8);
};

// A character as the server keeps it, played or not.
struct Character {
  int32_t id = 0;
  std::string name;
  int race = 0;
  int head = 0;
  int64_t power = 1200;
  int64_t potential = 1200;
  int baseHp = 100, baseMp = 100, baseDamage = 12, baseDefense = 0, baseCritical = 0;
  int64_t gold = 2000;
  int gems = 20, boundGems = 0;
  std::vector<Thing> worn = std::vector<Thing>(8);
  std::vector<Thing> bag = std::vector<Thing>(20);
  std::vector<Thing> box = std::vector<Thing>(20);
  std::vector<int> skills;      // skill ids, each at its level
  std::vector<int> skillSlots;  // skill templates on the skill bar, as the client stored them
  std::vector<int> friends;     // character ids
  std::vector<int> enemies;     // character ids of those who beat it
  std::vector<int> kills;       // by mob template
  std::vector<int> cards;       // mob templates of the cards in use
  std::vector<int> rewards;     // achievements it was paid for
  int mapId = 0, x = 0;         // where it was last; 0: nowhere yet
  Follower disciple, partner;
  int innate = 0;  // number of its innate power, from 1; 0: not opened yet
  int innatePercent = 0;
  int64_t harvestedAt = 0;  // its beans, by the world's clock
  int task = 0, taskStep = 0, taskCount = 0;
};

// A new character of a race, dressed and with its first skill.
Character newCharacter(int32_t id, std::string name, int race, int head);
bool isHeadOfRace(int race, int head);
int headBeside(int race, int head);  // of somebody else of that race

struct Look {
  int head, body, leg;
};
Look lookOf(const Character& character);

}  // namespace practice
