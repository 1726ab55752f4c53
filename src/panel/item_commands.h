#pragma once

#include <functional>
#include <string>

#include "ui/command.h"
#include "world/pointers.h"

// Commands for one of the player's things. They remember the thing, not its place: when one is chosen, it
// finds the thing where that is by then, and does nothing once it has gone.
namespace item_commands {

using ItemAction = std::function<void(const ItemPtr&)>;
Command::Action withItem(const ItemPtr& item, ItemAction action);  // nothing without one
CommandPtr withItem(const std::string& caption, const ItemPtr& item, ItemAction action);
CommandPtr move(const std::string& caption, int way, const ItemPtr& item);  // an ItemMove
// From an ItemStore:
CommandPtr use(const std::string& caption, int place, const ItemPtr& item);
CommandPtr drop(const std::string& caption, int place, const ItemPtr& item);
CommandPtr sell(const std::string& caption, int place, const ItemPtr& item);

}  // namespace item_commands
