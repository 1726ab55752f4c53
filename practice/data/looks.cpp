#include "practice/data/looks.h"

#include <set>

#include "practice/data/tables.h"

namespace practice {

Looks loadLooks() {
  constexpr int IMAGES[] = {3, 17, 14, 2};
  std::set<int> bodies = {2, 8, 13, 57, 59}, legs = {1, 7, 12, 58, 60};
  for (const NpcTemplate& npc : npcTemplates()) {
    bodies.insert(npc.body);
    legs.insert(npc.leg);
  }
  Looks looks;
  for (int id = 0; id < 100; id++) {
    const Looks::PartKind kind = bodies.count(id) ? Looks::BODY : legs.count(id) ? Looks::LEG : Looks::HEAD;
    looks.parts.push_back({kind, std::vector<PlacedImage>(IMAGES[kind])});
  }
  return looks;
}

}  // namespace practice
