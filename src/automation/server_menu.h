#pragma once

#include "base/coroutine_runner.h"

// What the server offers only through menus: routines ask for a menu and choose in it by place.
namespace server_menu {

void close();

// Nothing happens when no menu is shown, or when it has no such entry.
void choose(int entry);

// The server's answer to the last step; false when none comes in time.
Routine<bool> shown();

}  // namespace server_menu
