#pragma once

#include <cstdint>
#include <string>

#include "world/pointers.h"

// Finds and uses things in the player's bag.
class ItemUse {
 public:
  static int bagIndexOf(int templateId);  // -1 when the bag lacks it
  static int64_t countInBag(int templateId);
  static ItemPtr bagItemAt(int bagIndex);
  static void useItemByTemplate(int templateId);
  static void useEarring();
  static void useCapsule();  // the first of its kinds in the bag
  static bool isAutoItemCandidate(const Item& item);
  static int iconOfTemplate(int templateId);  // -1 when the bag lacks it
  static bool isHelperActive();  // an item in use that fights and collects by itself on the whole map
  static std::string nameOf(const ItemPtr& item);
};
