/*
 * Ends a client at the player's wish or after a notice. A second client is handed to ClientTab,
 * which closes its connections at the end of the frame; the first one goes through quit.
 */
#include "client/game_app.h"

#include "client/client_tab.h"
#include "engine/platform.h"
#include "net/session/second_session.h"
#include "sound/sound_func.h"
#include "ui/game_canvas.h"

void GameApp::quit() {
  engine::log(">> QUIT <<");
  Session::instance().close();
  SecondSession::instance().close();
  if (!Client::current().isSecond()) engine::quit();
}

void GameApp::exitClient() {
  constexpr int endlessClient = 6;
  GameCanvas::instance().endDlg();  // for the client may not end
  if (Client::current().isSecond()) {
    // Showing the first client here already means that closeSecond needn't switch.
    ClientTab::instance().showFirst();
    SoundFunc::instance().stopAllSounds();
    ClientTab::instance().closeSecond();
  } else if (typeForServer != endlessClient) {
    quit();
  }
}

void GameApp::askForRestart(const std::string& text) {
  GameCanvas::instance().startOKDlg(text, [] { instance().exitClient(); });
}
