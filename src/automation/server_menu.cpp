#include "automation/server_menu.h"

#include "automation/mod_workers.h"
#include "base/clock.h"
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
  menu.selected = entry;
  menu.performSelected();
  menu.finishClose();
}

Routine<bool> server_menu::shown() {
  constexpr int stepPause = 500, patience = 5000;
  const int64_t start = Clock::currentTimeMillis();
  co_await ModWorkers::pause(stepPause);
  while (!GameCanvas::instance().menu->showing) {
    if (Clock::hasElapsed(start, patience)) co_return false;
    co_await ModWorkers::pause(0);
  }
  co_return true;
}
