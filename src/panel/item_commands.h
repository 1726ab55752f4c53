#pragma once

#include <functional>
#include <string>

#include "ui/command.h"
#include "world/pointers.h"

// Commands for one of the player's things. They remember the thing, not its place: when one is chosen, it
// finds the thing where that is by then, and does nothing once it has gone.
namespace item_commands {

enum Move {
  BOX_TO_BAG = 0,
  BAG_TO_BOX = 1,
  WORN_TO_BOX = 3,
  BAG_TO_WORN = 4,
  WORN_TO_BAG = 5,
  BAG_TO_DISCIPLE = 6,
  DISCIPLE_TO_BAG = 7,
  BAG_TO_PARTNER = 8,
  PARTNER_TO_BAG = 9
};
enum Place { WORN = 0, BAG = 1, BOX = 2 };

using ItemAction = std::function<void(const ItemPtr&)>;
Command::Action withItem(const ItemPtr& item, ItemAction action);  // nothing without one
CommandPtr withItem(const std::string& caption, const ItemPtr& item, ItemAction action);
CommandPtr move(const std::string& caption, Move way, const ItemPtr& item);
CommandPtr use(const std::string& caption, Place place, const ItemPtr& item);
CommandPtr drop(const std::string& caption, Place place, const ItemPtr& item);
CommandPtr sell(const std::string& caption, Place place, const ItemPtr& item);

}  // namespace item_commands
