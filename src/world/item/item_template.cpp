/*
 * Keeps the known kinds of items in one map per client, looked up by id.
 */
#include "world/item/item_template.h"

#include <unordered_map>

#include "base/client.h"

struct ItemTemplates {
  std::unordered_map<int, std::shared_ptr<const ItemTemplate>> byId;
};

std::shared_ptr<const ItemTemplate> ItemTemplateTable::get(int id) {
  const auto& all = perClient<ItemTemplates>().byId;
  const auto found = all.find(id);
  return found == all.end() ? nullptr : found->second;
}

void ItemTemplateTable::add(std::shared_ptr<const ItemTemplate> tmpl) {
  const int id = tmpl->id;
  // A second kind with the same id replaces the first; items that hold the first keep it alive.
  perClient<ItemTemplates>().byId[id] = std::move(tmpl);
}

void ItemTemplateTable::clear() { perClient<ItemTemplates>().byId.clear(); }
