#pragma once

// What an item is, whatever its kind.
struct ItemType {
  enum Number : int {
    SHIRT = 0,
    TROUSERS = 1,
    GLOVES = 2,
    BOOTS = 3,
    AMULET = 4,
    HAT = 5,
    BEAN = 6,
    BOOK = 7,
    TASK_ITEM = 8,
    GOLD = 9,
    GEM = 10,
    BACKPACK = 11,
    MATERIAL = 14,  // stones that improve others
    AURA = 22,      // lies on the ground in a glowing ring
    MOUNT = 23,
    OTHER_MOUNT = 24,
    FOOD = 27,
    FLAG = 28,
    TOOL = 29,
    CLOAK = 32,
    POTION = 33,
    BOUND_GEM = 34,
    BADGE = 35
  };
};
