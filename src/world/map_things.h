#pragma once

#include <memory>
#include <vector>

#include "world/pointers.h"

// Everything that stands on the map; the own character apart.
class MapThings {
 public:
  static MapThings& instance();

  std::vector<CharPtr> chars;
  std::vector<MobPtr> mobs;
  std::vector<NpcPtr> npcs;
  std::vector<GroundItemPtr> items;
  std::shared_ptr<BeanTree> beanTree;  // also among the npcs

  CharPtr findChar(int charId) const;
  CharPtr findAnyChar(int charId) const;  // the own character included
  MobPtr mobAt(int index) const;
  MobPtr findMob(int mobIndex) const;  // no pet
  MobPtr findPet(int ownerId) const;
  NpcPtr findNpc(int templateId) const;

  void step();   // moves everything on the map once, the own character too
  void clear();  // with all shots, crafts and effects of the map
};
