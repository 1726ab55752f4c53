/*
 * Lets routines work through server menus step by step: an entry is chosen by place, the menu
 * closes, and the routine then waits until another one shows.
 */
#include "automation/server_menu.h"

#include "automation/mod_workers.h"
#include "ui/command.h"
#include "ui/game_canvas.h"
#include "ui/menu.h"

void server_menu::close() {
  Menu& menu = *GameCanvas::instance().menu;
  if (menu.showing) menu.finishClose();
}

void server_menu::choose(int entry) {
  Menu& menu = *GameCanvas::instance().menu;
  if (!menu.showing || entry < 0 || entry >= static_cast<int>(menu.commands.size())) return;
  // performSelected takes no argument, so the entry must be selected first.
  menu.selected = entry;
  menu.performSelected();
  menu.finishClose();
}

Routine<bool> server_menu::shown() {
  constexpr int stepPause = 500;
  co_await ModWorkers::pause(stepPause);
  const bool isShown = co_await ModWorkers::answered([] { return GameCanvas::instance().menu->showing; });
  co_return isShown;
}
