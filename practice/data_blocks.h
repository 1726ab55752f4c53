#pragma once

#include <map>
#include <string>

#include "engine/bytes.h"
#include "practice/packet.h"

namespace practice {

struct Looks;
struct Visitor;
struct Request;

// The game's data as clients store it: four sets, each with a version that follows from its content.
class DataBlocks {
 public:
  explicit DataBlocks(const Looks& looks);

  Packet versions() const;

  // The messages that carry a set: "data", "map", "skill" or "item".
  std::vector<Packet> messages(const std::string& set) const;

 private:
  int version(const std::string& set) const { return versions_.at(set); }

  std::map<std::string, std::vector<Bytes>> blocks_;  // without their versions
  std::map<std::string, int> versions_;
};

void sendGameData(Visitor& visitor, const Request& request);
void sendMapData(Visitor& visitor, const Request& request);
void sendSkillData(Visitor& visitor, const Request& request);
void sendItemData(Visitor& visitor, const Request& request);
void sendLevelNames(Visitor& visitor, const Request& request);

}  // namespace practice
