#include "app/connection_watch.h"

#include <utility>

#include "app/game_canvas.h"
#include "automation/mod_settings.h"
#include "base/clock.h"
#include "base/record_store.h"
#include "engine/platform.h"
#include "net/dispatch/game_data_handshake.h"
#include "net/dispatch/message_dispatcher.h"
#include "net/requests/request_service.h"
#include "net/session/second_session.h"
#include "sound/music_player.h"
#include "texts/text_table.h"
#include "ui/login/loading_screen.h"
#include "ui/login/login_menu_screen.h"
#include "ui/login/login_screen.h"
#include "ui/login/register_screen.h"
#include "ui/login/server_list.h"
#include "ui/screens/screen.h"
#include "world/char/char.h"

namespace {

void clearSendQueues() {
  Session::getInstance().clearSendQueue();
  SecondSession::getInstance().clearSendQueue();
}

bool isLoadingScreenCurrent() {
  return dynamic_cast<LoadingScreen*>(GameCanvas::getInstance().currentScreen);
}

}  // namespace

void ConnectionWatch::update() {
  while (const auto event = MessageDispatcher::getInstance().takeEvent()) {
    if (event->kind == ConnectionEvent::Failed) engine::log("connect fail");
    if (event->kind == ConnectionEvent::Connected) {
      greet(event->fromMain);
    } else if (!event->fromMain) {
      onSecondSessionEnded(event->kind == ConnectionEvent::Lost);
    } else if (event->kind == ConnectionEvent::Lost) {
      onDisconnected();
    } else {
      onConnectFail();
    }
  }
  retryConnect();
}

void ConnectionWatch::leaveServer() {
  leaveMainSession();
  SecondSession::getInstance().close();
  MessageDispatcher::getInstance().forgetEvents(false);
}

void ConnectionWatch::leaveMainSession() {
  Session& session = Session::getInstance();
  MessageDispatcher& dispatcher = MessageDispatcher::getInstance();
  session.close();
  dispatcher.forgetEvents(true);
  // What was held back for a journey leads into a map without a server. Anything else is still handled: it may
  // say why the server has gone.
  if (std::exchange(dispatcher.moveBlocked, false)) session.clearReceived();
  GameDataHandshake::getInstance().reset();
  MusicPlayer::getInstance().musicLoading = false;  // the songs can be asked for again
}

void ConnectionWatch::greet(bool fromMainSession) {
  if (!fromMainSession) return RequestService::instance().setClientTypeSecond();
  const ServerList& servers = ServerList::getInstance();
  if (servers.selectedServer >= 0 && servers.selectedServer < servers.count()) servers.publishSelected();
  RecordStore::saveInt("svselect", servers.selectedServer);
  RequestService::instance().setClientType();
  Session::getInstance().markGreeted();
}

// The second connection matters only to the screens that download through it.
void ConnectionWatch::onSecondSessionEnded(bool wasConnected) {
  if (RequestService::instance().resourceViaMainSession) return;
  const GameCanvas& canvas = GameCanvas::getInstance();
  if (canvas.currentScreen == canvas.serverListScreen.get()) {
    if (LoginMenuScreen::page() == LoginMenuScreen::Page::Downloading)
      LoginMenuScreen::resetAfterDisconnect();
  } else if (canvas.isLoginFormCurrent()) {
    wasConnected ? onDisconnected() : onConnectFail();
  }
}

void ConnectionWatch::onDisconnected() {
  GameCanvas& canvas = GameCanvas::getInstance();
  const TextTable& texts = TextTable::getInstance();
  clearSendQueues();
  leaveServer();
  Char::shared().globalPause = false;
  canvas.resetToLoginPending = true;
  if (LoginMenuScreen::hasHalfDownload()) {
    canvas.askForRestart(texts.errorRestart);
  } else if (ModSettings::getInstance().autoLogin) {
    canvas.endDlg();  // a message would hold back the way into the world
  } else {
    canvas.startOKDlg(texts.serverDownOrNoSignal, [] {
      GameCanvas::getInstance().endDlg();
      LoginMenuScreen::restartAttempts();
    });
  }
}

void ConnectionWatch::onConnectFail() {
  GameCanvas& canvas = GameCanvas::getInstance();
  if (isLoadingScreenCurrent()) {
    if (ServerList::getInstance().fallsBack) retryPending_ = true;
    return;
  }
  clearSendQueues();
  Char::shared().globalPause = false;
  if (LoginMenuScreen::hasHalfDownload()) return canvas.askForRestart(TextTable::getInstance().errorRestart);

  LoginScreen::shared().inputLocked = false;
  LoginScreen::shared().serverName = ServerList::getInstance().selectedName();
  if (canvas.isWaitShown()) canvas.endDlg();
  if (canvas.loginScreen) canvas.resetToLoginPending = true;
  if (canvas.currentScreen == canvas.serverListScreen.get()) {
    LoginMenuScreen::leaveDownload();
    canvas.currentScreen->switchToMe();
  } else {
    LoginMenuScreen::restartAttempts();
    const bool isRegistering = canvas.currentScreen && canvas.currentScreen == canvas.registerScreen.get();
    if (isRegistering)
      canvas.startOKDlg(TextTable::getInstance().serverDownOrNoSignal);  // the form stays filled in
  }
}

// The loading screen goes on trying, with the first server of the list, once a second.
void ConnectionWatch::retryConnect() {
  constexpr int pause = 1000;
  if (!retryPending_ || Clock::currentTimeMillis() - Session::getInstance().lastConnectTime() < pause) return;
  retryPending_ = false;
  if (!isLoadingScreenCurrent()) return;
  ServerList& servers = ServerList::getInstance();
  if (servers.count() == 0) return;
  servers.selectedServer = 0;
  servers.publishSelected();
  RecordStore::saveInt("svselect", 0);
  GameCanvas::getInstance().connect();
}
