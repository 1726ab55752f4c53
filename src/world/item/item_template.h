#pragma once

#include <memory>
#include <string>

// One kind of item.
class ItemTemplate {
 public:
  int id = 0;
  int type = 0;  // an ItemType
  int race = 0;  // 0 to 2 for one race, anything else for all
  std::string name, description;
  int level = 0;
  int powerRequired = 0;
  int iconId = 0;
  int partId = 0;  // of the body part that it puts on
  bool stackable = false;
};

// All kinds by id.
class ItemTemplateTable {
 public:
  static std::shared_ptr<const ItemTemplate> get(int id);  // none for an unknown id
  static void add(std::shared_ptr<const ItemTemplate> tmpl);
  static void clear();
};
