/*
 * Swaps in a new list slot by slot, reusing an old object where its kind is unchanged.
 */
#include "world/item/renew_items.h"

#include <algorithm>

#include "world/item/item.h"

void renewItems(std::vector<ItemPtr>& items, std::vector<ItemPtr> renewed) {
  for (size_t slot = 0; slot < std::min(items.size(), renewed.size()); slot++) {
    const ItemPtr& known = items[slot];
    if (!known || !renewed[slot] || known->templateId() != renewed[slot]->templateId()) continue;
    // Saved first, as the whole known object is overwritten next.
    renewed[slot]->inTrade = known->inTrade;
    *known = *renewed[slot];
    renewed[slot] = known;
  }
  items = std::move(renewed);
}
