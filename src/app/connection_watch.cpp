/*
 * Reacts to what happens to the two connections of a client. update takes the waiting events one
 * by one, greets a server that answered, and sends the player back towards the login when the main
 * connection fails or is lost. The second connection gets much less attention. A failure during
 * the loading screen only sets a flag, which the end of a later update turns into a new attempt,
 * so update has to be called regularly.
 */
#include "app/connection_watch.h"

#include "app/game_canvas.h"
#include "app/main.h"
#include "automation/mod_settings.h"
#include "base/clock.h"
#include "base/record_store.h"
#include "dispatch/game_data_handshake.h"
#include "dispatch/message_dispatcher.h"
#include "engine/platform.h"
#include "graphics/canvas.h"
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

bool isLoadingScreenCurrent() {
  // Also false when there is no current screen, since a null pointer casts to null.
  return dynamic_cast<LoadingScreen*>(GameCanvas::getInstance().currentScreen);
}

// The stored type, once there is one, decides for good.
ClientKind clientKind(int& type) {
  // Writes through the reference, so the caller's own variable takes over the stored type as well;
  // -1 leaves it as it was.
  const int stored = RecordStore::loadInt("clienttype");
  if (stored != -1) type = stored;
  const GameCanvas& canvas = GameCanvas::getInstance();
  return {type, Canvas::shared().zoom, canvas.width, canvas.height};
}

}  // namespace

void ConnectionWatch::update() {
  while (const auto event = MessageDispatcher::getInstance().takeEvent()) {
    if (event->kind == ConnectionEvent::Failed) engine::log("connect fail");
    if (event->kind == ConnectionEvent::Connected) {
      greet(event->fromMain);
    } else if (!event->fromMain) {
      // For the second session, a failed attempt and a lost connection are treated alike.
      onSecondSessionEnded();
    } else if (event->kind == ConnectionEvent::Lost) {
      onDisconnected();
    } else {
      onConnectFail();
    }
  }
  // Runs even without events, because a pending attempt may still be waiting for its pause to
  // pass.
  retryConnect();
}

// Goes further than endConnections: messages that have arrived but are not yet handled are
// dropped, too. After a lost connection or a failed attempt they are kept.
void ConnectionWatch::leaveServer() {
  endConnections();
  Session::getInstance().clearReceived();
  SecondSession::getInstance().clearReceived();
}

void ConnectionWatch::endConnections() {
  MessageDispatcher& dispatcher = MessageDispatcher::getInstance();
  Session::getInstance().close();
  Session::getInstance().clearSendQueue();
  SecondSession::getInstance().close();
  SecondSession::getInstance().clearSendQueue();
  // Comes after both sessions are closed, so events from before or during the closing are
  // forgotten and not taken for a new failure.
  dispatcher.forgetEvents();
  Session::getInstance().isHeld = false;
  GameDataHandshake::getInstance().reset();
  MusicPlayer::getInstance().musicLoading = false;  // the songs can be asked for again
}

void ConnectionWatch::tellClientKind() {
  RequestService::instance().setClientType(clientKind(Main::getInstance().typeClient));
}

void ConnectionWatch::greet(bool fromMainSession) {
  // Each session is told the type from a different variable, and only the main one is marked as
  // greeted.
  if (!fromMainSession)
    return RequestService::instance().setClientTypeSecond(clientKind(Clock::shared().clientType));
  tellClientKind();
  Session::getInstance().markGreeted();
}

// The second connection matters only to a download that runs through it.
void ConnectionWatch::onSecondSessionEnded() {
  const bool isDownloading = LoginMenuScreen::instance().isCurrent() &&
                             LoginMenuScreen::page() == LoginMenuScreen::Page::Downloading;
  // If the files come through the main session, the end of the second one does not disturb the
  // download.
  if (isDownloading && !RequestService::instance().resourceViaMainSession)
    LoginMenuScreen::resetAfterDisconnect();
}

void ConnectionWatch::onDisconnected() {
  GameCanvas& canvas = GameCanvas::getInstance();
  const TextTable& texts = TextTable::getInstance();
  endConnections();
  Char::shared().globalPause = false;
  canvas.resetToLoginPending = true;
  // A half-finished download comes before autoLogin: the player is asked to restart in either
  // case.
  if (LoginMenuScreen::hasHalfDownload()) {
    canvas.askForRestart(texts.errorRestart);
  } else if (ModSettings::getInstance().autoLogin) {
    canvas.endDlg();  // a message would hold back the way into the world
  } else {
    // New attempts start only once the player confirms the message.
    canvas.startOKDlg(texts.serverDownOrNoSignal, [] {
      GameCanvas::getInstance().endDlg();
      LoginMenuScreen::restartAttempts();
    });
  }
}

void ConnectionWatch::onConnectFail() {
  GameCanvas& canvas = GameCanvas::getInstance();
  if (isLoadingScreenCurrent()) {
    // Nothing is torn down here. Without fallsBack the loading screen stays as it is and no
    // further attempt is planned.
    if (ServerList::getInstance().fallsBack) retryPending_ = true;
    return;
  }
  endConnections();
  Char::shared().globalPause = false;
  if (LoginMenuScreen::hasHalfDownload()) return canvas.askForRestart(TextTable::getInstance().errorRestart);

  LoginScreen::shared().inputLocked = false;
  LoginScreen::shared().serverName = ServerList::getInstance().selectedName();
  // Closes only the waiting message; another dialog stays open.
  if (canvas.isWaitShown()) canvas.endDlg();
  if (LoginScreen::shared().screen) canvas.resetToLoginPending = true;
  // On the login menu the download page is left and the screen is opened afresh. Elsewhere the
  // attempts start again, and only somebody filling in the registration form gets a message.
  if (LoginMenuScreen::instance().isCurrent()) {
    LoginMenuScreen::leaveDownload();
    canvas.currentScreen->switchToMe();
  } else {
    LoginMenuScreen::restartAttempts();
    const bool isRegistering = RegisterScreen::isFormCurrent();
    if (isRegistering)
      canvas.startOKDlg(TextTable::getInstance().serverDownOrNoSignal);  // the form stays filled in
  }
}

// The loading screen goes on trying, with the first server of the list, once a second.
void ConnectionWatch::retryConnect() {
  constexpr int pause = 1000;
  // The pause counts from the last attempt, not from its failure: after one at 5000, the next may
  // start from 6000 on.
  if (!retryPending_ || Clock::currentTimeMillis() - Session::getInstance().lastConnectTime() < pause) return;
  // Cleared before the checks below, so an attempt is given up, not postponed, when the loading
  // screen is gone or the list is empty. Another failure can set it again.
  retryPending_ = false;
  if (!isLoadingScreenCurrent()) return;
  ServerList& servers = ServerList::getInstance();
  if (servers.count() == 0) return;
  servers.selectedServer = 0;
  servers.publishSelected();
  // The first server thus also replaces the player's stored choice.
  RecordStore::saveInt(ServerList::choiceRecord(), 0);
  GameCanvas::getInstance().connect();
}
