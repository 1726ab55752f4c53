#pragma once

#include <string>
#include <vector>

#include "base/client.h"
#include "world/item/item.h"

// What lies before the NPC who makes one thing out of several, and what he says to it.
struct SmithTable {
  static SmithTable& instance() { return perClient<SmithTable>(); }

  void clear() {
    for (const ItemPtr& item : items) item->inTrade = false;
    items.clear();
  }
  std::vector<int> slots() const {
    std::vector<int> slots;
    for (const ItemPtr& item : items) slots.push_back(item->slot);
    return slots;
  }

  std::vector<ItemPtr> items;
  std::vector<std::string> greeting, guide;  // in lines: at the head, and while nothing lies there
};
