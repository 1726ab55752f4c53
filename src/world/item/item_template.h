#pragma once

#include <memory>
#include <string>

// One kind of item.
class ItemTemplate {
 public:
  // The types that the client itself asks for.
  // clang-format off
  enum Type {
    Body = 0, Leg = 1, Bean = 6, TaskItem = 8, Gold = 9, Gems = 10, BoundGems = 34, Aura = 22, Mount = 23,
    Mount2 = 24
  };
  // clang-format on

  int id = 0;
  int type = 0;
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
