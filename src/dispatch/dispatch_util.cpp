/*
 * Passes lines through the automation before showing them, clears the canvas's menu for reuse, and
 * takes own id 0 for not playing.
 */
#include "dispatch/dispatch_util.h"

#include "automation/server_words.h"
#include "ui/game_canvas.h"
#include "ui/menu.h"
#include "world/char/own_char.h"
#include "world/talk/notice.h"

void tellPlayer(const std::string& text) { notify(server_words::hearLine(text)); }

Menu& emptyMenu() {
  Menu& menu = *GameCanvas::instance().menu;
  menu.drop();
  return menu;
}

bool isPlaying() { return Char::getOwnChar().charId != 0; }
