/*
 * Brings a client up and lets it go again. setUp fixes the version and the zoom first, gives both
 * sessions the same message handler, and then builds the canvas and shows the loading screen.
 * Leaving depends on the client: the second one goes back to the old scene, while the others go
 * through exit.
 */
#include "app/game_app.h"

#include "app/client_tab.h"
#include "app/display_scaler.h"
#include "app/game_canvas.h"
#include "app/main.h"
#include "dispatch/message_dispatcher.h"
#include "engine/platform.h"
#include "net/session/second_session.h"
#include "net/session/server_profile.h"
#include "sound/sound_func.h"
#include "ui/login/loading_screen.h"
#include "world/char/char.h"

void GameApp::setUp() {
  // GameCanvas::setUp compares this with the stored version, so it must be set before that call.
  version = ServerProfile::version;
  // The canvas takes its width and height from the scaler in its own setUp, so the zoom has to be
  // chosen by then.
  DisplayScaler::getInstance().chooseZoom();
  // Made before the sessions, so that it outlives them and their threads.
  MessageDispatcher& dispatcher = MessageDispatcher::getInstance();
  Session::getInstance().setHandler(&dispatcher);
  SecondSession::getInstance().setHandler(&dispatcher);
  GameCanvas::getInstance().setUp();

  LoadingScreen::loadImages();
  LoadingScreen::resetFrames();
  GameCanvas::getInstance().currentScreen = &perClient<LoadingScreen>();
}

void GameApp::exit() {
  constexpr int endlessClient = 6;
  // For this client type the call returns without effect, and the dialog closed by exitClient is
  // all that changes.
  if (Main::getInstance().typeClient == endlessClient) return;
  Main::getInstance().quitStep();
}

void GameApp::exitClient() {
  GameCanvas::getInstance().endDlg();  // some clients stay
  // The second client ends by itself, without quitStep, which is kept for the others.
  if (!Client::current().isSecond()) return exit();
  ClientTab::getInstance().switchToOldScene();
  SoundFunc::getInstance().stopAllSounds();
  ClientTab::getInstance().unloadNewScene();
}

void GameApp::askForRestart(const std::string& text) {
  Char::shared().globalPause = false;  // the waiting picture would cover it
  GameCanvas::getInstance().startOKDlg(text, [] { getInstance().exitClient(); });
}

void GameApp::openUrl(const std::string& url) { engine::openLink(url); }
