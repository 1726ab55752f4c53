#include "app/game_app.h"
#include "app/game_canvas.h"
#include "base/clock.h"
#include "base/debug_log.h"
#include "base/guarded.h"
#include "base/record_store.h"
#include "clan/clan_message.h"
#include "engine/platform.h"
#include "net/dispatch/message_dispatcher.h"
#include "net/requests/request_service.h"
#include "net/session/message.h"
#include "net/session/second_session.h"
#include "panel/panel_screen.h"
#include "sound/sound_func.h"
#include "texts/text_table.h"
#include "ui/login/loading_screen.h"
#include "ui/login/login_menu_screen.h"
#include "ui/login/login_screen.h"
#include "ui/login/server_list.h"
#include "ui/screens/screen.h"
#include "ui/widgets/chat_popup.h"
#include "ui/widgets/info_ticker.h"
#include "ui/widgets/menu.h"
#include "ui/widgets/notice_box.h"
#include "world/char/char.h"
#include "world/effects/bg_effect.h"
#include "world/effects/effect_list.h"
#include "world/map/tile_map.h"
#include "world/tasks/task_pointer.h"
#include "world/world_screen.h"

namespace {

void clearSendQueues() {
  Session::getInstance().clearSendQueue();
  SecondSession::getInstance().clearSendQueue();
}

void closeSessions() {
  Session::getInstance().close();
  SecondSession::getInstance().close();
}

void addressOfSelectedServer() {
  const ServerList& servers = ServerList::getInstance();
  if (servers.selectedServer < 0 || servers.selectedServer >= servers.count()) return;
  GameApp::getInstance().host = servers.serverHosts[servers.selectedServer];
  GameApp::getInstance().port = servers.serverPorts[servers.selectedServer];
}

void onConnected(bool fromMainSession) {
  if (!fromMainSession) {
    RequestService::instance().setClientTypeSecond();
    return;
  }
  addressOfSelectedServer();
  LoginMenuScreen::shared().connState = 2;
  RecordStore::saveInt("svselect", ServerList::getInstance().selectedServer);
  RequestService::instance().setClientType();
}

// Nothing of the world may act or be shown in front of the login menu.
void leaveWorld() {
  GameCanvas& canvas = GameCanvas::getInstance();
  if (canvas.isWorldCurrent()) canvas.currentScreen = nullptr;
  Char::shared().ownChar = nullptr;
  WorldScreen::clearInstance();
  WorldScreen::clearMapObjects();
  NoticeBox::hide();
  WorldScreen::Shared& world = WorldScreen::shared();
  for (const auto& ticker : {world.infoTicker, world.chatTicker}) {
    if (ticker) ticker->clear();
  }
  TaskPointer::getInstance().active = false;
  ChatPopup::dropTalk();
  canvas.isLoadingMap = false;
  MessageDispatcher::getInstance().savedMapMessage.reset();
  MessageDispatcher::getInstance().moveBlocked = false;
  WorldScreen::setupCamera(-1, -1);
  world.cameraX = 100;
  world.paintEnabled = true;

  Char::shared().itemTimers.clear();
  world.itemTimers.clear();
  TileMap::getInstance().decorations.clear();
  BgEffect::shared().layers.clear();
  EffectList::getInstance().clear();
  ClanMessage::shared().board.clear();
}

}  // namespace

void GameCanvas::connect() {
  Session& session = Session::getInstance();
  if (session.connected()) return;
  lastConnectTime_ = Clock::currentTimeMillis();
  session.connect(GameApp::getInstance().host, GameApp::getInstance().port);
}

void GameCanvas::connect2() {
  SecondSession& session = SecondSession::getInstance();
  if (session.connected()) return;
  const GameApp& app = GameApp::getInstance();
  DebugLog::log("IP2= " + app.host2 + " PORT 2= " + std::to_string(app.port2));
  session.connect(app.host2, app.port2);
}

void GameCanvas::handleConnectionEvents() {
  for (const ConnectionEvent& event : MessageDispatcher::getInstance().takeEvents()) {
    if (event.kind == ConnectionEvent::Failed) engine::log("connect fail");
    if (event.kind == ConnectionEvent::Connected) {
      onConnected(event.fromMain);
    } else if (event.fromMain) {
      event.kind == ConnectionEvent::Lost ? onDisconnected(true) : onConnectFail(true);
    } else if (!RequestService::instance().resourceViaMainSession) {
      secondSessionEnded(event.kind == ConnectionEvent::Lost);
    }
  }
  retryConnect();
}

// The second connection matters only to the screens that download through it.
void GameCanvas::secondSessionEnded(bool wasConnected) {
  if (currentScreen == serverListScreen.get()) {
    if (wasConnected) {
      LoginMenuScreen::resetAfterDisconnect();
    } else if (LoginMenuScreen::shared().downloading) {
      LoginMenuScreen::shared().connState = 0;
      LoginMenuScreen::resetAfterDisconnect();
    }
  } else if (isLoginFormCurrent()) {
    wasConnected ? onDisconnected(false) : onConnectFail(false);
  }
}

void GameCanvas::onDisconnected(bool fromMainSession) {
  clearSendQueues();
  closeSessions();
  Char::shared().globalPause = false;
  if (fromMainSession) LoginMenuScreen::shared().connState = 0;
  resetToLoginPending = true;
  if (MessageDispatcher::getInstance().resourceDownloadActive) {
    askForRestart(TextTable::getInstance().errorRestart);
  } else {
    startOKDlg(TextTable::getInstance().serverDownOrNoSignal);
  }
}

void GameCanvas::onConnectFail(bool fromMainSession) {
  if (dynamic_cast<LoadingScreen*>(currentScreen)) {
    if (ServerList::getInstance().fallbackFlags.exists) retryPending_ = true;
    return;
  }
  clearSendQueues();
  if (MessageDispatcher::getInstance().resourceDownloadActive) {
    askForRestart(TextTable::getInstance().errorRestart);
  } else {
    LoginScreen::shared().inputLocked = false;
    if (loginScreen) resetToLoginPending = true;
    getLoginScreen();
    LoginScreen::shared().serverName = ServerList::getInstance().selectedName();
    if (currentScreen == serverListScreen.get()) {
      endDlg();
      LoginMenuScreen::shared().menuMode = true;
      currentScreen->switchToMe();
    } else {
      LoginMenuScreen::shared().retryTicks = 0;
    }
  }
  Char::shared().globalPause = false;
  if (fromMainSession) LoginMenuScreen::shared().connState = 0;
}

// The loading screen goes on trying, with the first server of the list, once a second.
void GameCanvas::retryConnect() {
  constexpr int pause = 1000;
  if (!retryPending_ || Clock::currentTimeMillis() - lastConnectTime_ < pause) return;
  retryPending_ = false;
  if (!dynamic_cast<LoadingScreen*>(currentScreen)) return;
  ServerList& servers = ServerList::getInstance();
  servers.fallbackFlags.used = true;
  servers.selectedServer = 0;
  if (servers.count() > 0) GameApp::getInstance().host = servers.serverHosts[0];
  RecordStore::saveInt("svselect", 0);
  connect();
}

void GameCanvas::closePanels() {
  panel->tab = 0;
  panel->selectedRow = panel->resetSelection();
  panel->resetTabMemory();
  panel->clearCombineList();
  panel->hideNow();
  panel->infoPopup = nullptr;
  panel2 = nullptr;
  menu->showing = false;
}

// Whatever goes wrong on the way, it ends on the given screen and without a connection.
void GameCanvas::doResetToLoginScr(Screen& screen) {
  SoundFunc::getInstance().stopAllSounds();
  TileMap::getInstance().bgVariant = TileMap::getInstance().lastBgVariant = 0;
  guarded("GameCanvas::leaveWorld", leaveWorld);
  guarded("GameCanvas::closePanels", [this] { closePanels(); });
  closeSessions();
  MessageDispatcher::getInstance().savedMapMessage = nullptr;
  isLoadingMap = false;

  LoginScreen::shared().inputLocked = false;
  LoginMenuScreen::Shared& login = LoginMenuScreen::shared();
  login.autoConnect = true;
  login.retryTicks = 0;
  login.connState = -1;
  login.menuMode = true;
  screen.switchToMe();
}
