#include "dispatch/dispatch_util.h"

#include "play/info_ticker.h"
#include "play/world_screen.h"
#include "ui/game_canvas.h"
#include "ui/menu.h"

void tellPlayer(const std::string& text) {
  if (const auto& ticker = WorldScreen::shared().infoTicker) ticker->addInfo(text);
}

Menu& emptyMenu() {
  Menu& menu = *GameCanvas::instance().menu;
  menu.drop();
  return menu;
}
