/*
 * Tells the player something: on the ticker, or not at all without one, or in a dialog with
 * restartAction.
 */
#include "net/dispatch/dispatch_util.h"

#include "app/game_canvas.h"
#include "ui/widgets/info_ticker.h"
#include "world/world_screen.h"

void tellPlayer(const std::string& text) {
  if (const auto& ticker = WorldScreen::shared().infoTicker) ticker->addInfo(text);
}

void askForRestart(const std::string& text) {
  GameCanvas::getInstance().startOKDlgAction(text, restartAction, {});
}
