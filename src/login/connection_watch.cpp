#include "login/connection_watch.h"

#include <algorithm>
#include <string>
#include <utility>

#include "automation/mod_settings.h"
#include "base/client.h"
#include "base/clock.h"
#include "base/debug_log.h"
#include "base/guarded.h"
#include "base/record_store.h"
#include "client/game_app.h"
#include "engine/platform.h"
#include "graphics/canvas.h"
#include "login/create_char_screen.h"
#include "login/game_data_handshake.h"
#include "login/known_servers.h"
#include "login/loading_screen.h"
#include "login/login_menu_screen.h"
#include "login/login_screen.h"
#include "login/register_screen.h"
#include "login/select_char_scr.h"
#include "login/server_list.h"
#include "login/server_offers.h"
#include "login/way_in.h"
#include "net/requests/request_service.h"
#include "net/session/second_session.h"
#include "sound/music_player.h"
#include "sound/sound_cues.h"
#include "texts/text_table.h"
#include "ui/chat_text_field.h"
#include "ui/game_canvas.h"
#include "ui/input_field.h"
#include "ui/menu.h"
#include "ui/screen.h"
#include "world/camera.h"
#include "world/char/char.h"
#include "world/char/own_char.h"
#include "world/map/tile_map.h"
#include "world/map_things.h"
#include "world/mob/mob.h"
#include "world/talk/server_text.h"

namespace {

constexpr int LONGEST_ANSWER = 30000;

ClientKind clientKind() {
  const GameCanvas& canvas = GameCanvas::instance();
  return {GameApp::instance().typeForServer, Canvas::shared().zoom, canvas.width, canvas.height};
}

// The next server has not said any of this.
void forgetServer() {
  constexpr int usualType = 4;
  const int storedType = RecordStore::loadInt("clienttype");
  GameApp::instance().typeForServer = storedType != -1 ? storedType : usualType;
  ServerOffers::instance() = {};
  PictureDownload::instance() = {};
  LoginScreen::shared().registered = {};
}

// The chat line that the player was typing when the connection broke.
struct UnsentLine {
  std::string speaker, text;
};

void keepUnsentLine() {
  const std::string text = ChatTextField::instance().unsentLine();
  if (!text.empty()) perClient<UnsentLine>() = {Char::getOwnChar().uniqueId(), text};
}

// Ends everything that belongs to the world, before a login screen is shown.
void leaveWorld(const Screen& next) {
  keepUnsentLine();
  GameCanvas& canvas = GameCanvas::instance();
  if (canvas.currentScreen != &next) canvas.currentScreen = nullptr;  // the world's screen is deleted below
  MapThings::instance().clear();
  Mob::forgetMissingSprites();
  Client::current().endLogin();
  ChatTextField::instance().close();
  canvas.menu->drop();
  Camera::instance().enterMap(-1, -1);
  Camera::instance().x = 100;
  TileMap::instance().decorations.clear();
}

// What the server has said last may be the reason, and stays. The menu goes on connecting.
void tellLoss() {
  GameCanvas& canvas = GameCanvas::instance();
  if (canvas.isNoticeShown() || ServerText::instance().isOpen()) return;
  canvas.startOKDlg(TextTable::instance().serverDownOrNoSignal, [&canvas] {
    canvas.endDlg();
    LoginMenuScreen::restartAttempts();
  });
}

}  // namespace

void ConnectionWatch::connect() {
  Session& session = Session::instance();
  const ServerList& servers = ServerList::instance();
  if (session.state() != SessionState::Idle || servers.all.empty()) return;
  leaveServer();  // what the last one has said, and was still to be told, is not for this one
  session.connect(servers.selected().host, servers.selected().port);
  if (session.state() != SessionState::Idle) introduce();
}

void ConnectionWatch::visit(std::function<void()> send) {
  const ServerList::Server server = ServerList::instance().selected();
  if (KnownServers::isAt(server.name, server.address())) return enter(send);
  const TextTable& texts = TextTable::instance();
  const std::string question =
      server.name + "\n" + texts.serverIsNowAt + "\n" + server.address() + "\n" + texts.askForNewAddress;
  const auto goThere = [=, this] {
    GameCanvas::instance().endDlg();
    // The list may have changed since.
    const bool isMeant = ServerList::instance().selected().entry() == server.entry();
    isMeant ? enter(send) : visit(send);
  };
  GameCanvas::instance().startYesNoDlg(question, goThere, [] { GameCanvas::instance().endDlg(); });
}

void ConnectionWatch::enter(const std::function<void()>& send) {
  const ServerList& servers = ServerList::instance();
  const Session& session = Session::instance();
  KnownServers::remember(servers.selectedName(), servers.selected().address());
  if (!servers.isSelected(session.address())) leaveServer();
  connect();
  if (session.state() == SessionState::Idle) return awaitAnswer();
  send();
}

void ConnectionWatch::awaitAnswer() {
  if (Session::instance().state() != SessionState::Idle) return startWait();
  GameCanvas::instance().startOKDlg(TextTable::instance().serverDownOrNoSignal);
}

void ConnectionWatch::startWait() {
  GameCanvas& canvas = GameCanvas::instance();
  canvas.hideKeyboard();
  canvas.waitingPicture = true;
  limitWait();
}

void ConnectionWatch::limitWait() { waitCheckTime = Clock::currentTimeMillis() + LONGEST_ANSWER; }

bool ConnectionWatch::isWaiting() const {
  return GameCanvas::instance().waitingPicture || LoginMenuScreen::isRedirecting();
}

bool ConnectionWatch::isLoginCurrent() {
  return LoginMenuScreen::isCurrent() || LoginScreen::isCurrent() || RegisterScreen::isCurrent() ||
         SelectCharScr::isCurrent() || CreateCharScreen::isCurrent();
}

bool ConnectionWatch::coversLogin() const { return isWaiting() && isLoginCurrent(); }

void ConnectionWatch::bringLineBack() {
  auto& line = perClient<UnsentLine>();
  if (line.text.empty() || line.speaker != Char::getOwnChar().uniqueId()) return;
  ChatTextField::instance().open();
  ChatTextField::instance().field.setText(std::exchange(line.text, ""));
}

void ConnectionWatch::update() {
  if (isWaiting() || isLoadingMap) updateWait();
  if (mustLogOut) logOut(LoginMenuScreen::instance());
  retryConnect();
}

// Gives up a server that does not answer.
void ConnectionWatch::updateWait() {
  const int64_t now = Clock::currentTimeMillis();
  if (LoginScreen::shared().relogSeconds < 1 && second_.take()) {
    DebugLog::log("[COUNT] == " + std::to_string(--secondsToLog_));
    if (secondsToLog_ == 0) restartCount();
  }
  if (GameDataHandshake::instance().isAnyPending()) {  // a download may take longer
    const int64_t lastRead = std::max(Session::instance().lastRead(), SecondSession::instance().lastRead());
    waitCheckTime = std::max(waitCheckTime, lastRead + LONGEST_ANSWER);
  }
  if (waitCheckTime >= now) return;
  limitWait();
  isLoadingMap = false;  // the player can go on; the map may still come
  GameCanvas& canvas = GameCanvas::instance();
  if (isLoginCurrent()) {
    mustLogOut = true;
    if (!ModSettings::instance().autoLogin) tellLoss();
  } else if (wayIn() == WayIn::World) {
    canvas.waitingPicture = false;
    // A journey has ended, too; who fills in a form goes on.
    const bool isInForm = canvas.currentScreen != &canvas.world() && InputField::withKeyboard();
    if (!isInForm) canvas.world().switchToMe();
  }
}

void ConnectionWatch::logOut(Screen& next) {
  SoundCues::instance().stopAllSounds();
  TileMap::instance().bgVariant = 0;
  guarded("ConnectionWatch::closePanels", closePanels);  // first, for it may call off a trade
  guarded("ConnectionWatch::leaveWorld", [&] { leaveWorld(next); });
  leaveServer();
  isLoadingMap = mustLogOut = false;

  LoginMenuScreen::endRedirect();
  LoginMenuScreen::restartAttempts();
  next.switchToMe();
}

void ConnectionWatch::handle(ConnectionEvent event) {
  if (event.kind == ConnectionEvent::Failed) engine::log("connect fail");
  if (event.kind == ConnectionEvent::Connected) {
    if (!event.fromMain) RequestService::instance().setClientTypeSecond(clientKind());
  } else if (!event.fromMain) {
    onSecondSessionEnded();
  } else if (event.kind == ConnectionEvent::Lost) {
    onDisconnected();
  } else {
    onConnectFail();
  }
}

void ConnectionWatch::leaveServer() {
  Session& session = Session::instance();
  for (Session* left : {&session, static_cast<Session*>(&SecondSession::instance())}) {
    left->close();
    left->clearSendQueue();
    left->clearReceived();
  }
  forgetServer();
  session.isHeld = false;
  GameDataHandshake::instance().reset();
  MusicPlayer::instance().musicLoading = false;  // the songs can be asked for again
}

void ConnectionWatch::introduce() { RequestService::instance().setClientType(clientKind()); }

// The main connection asks again for the pictures that the second one still owed. A download of all
// pictures that ran through the second one is offered anew.
void ConnectionWatch::onSecondSessionEnded() {
  Session& session = Session::instance();
  if (session.state() != SessionState::Idle) session.takeOver(SecondSession::instance());
  PictureDownload& download = PictureDownload::instance();
  if (!download.isRunning || RequestService::instance().resourceViaMainSession) return;
  download.isRunning = false;
  LoginMenuScreen::showDownload();
}

void ConnectionWatch::onDisconnected() {
  if (!isLoginCurrent()) GameCanvas::instance().rest();  // the next key was meant for the world
  // The last word of a server may be where it is now: there the menu connects by itself.
  const bool isElsewhere = (LoginMenuScreen::isCurrent() || LoginScreen::isCurrent()) &&
                           !ServerList::instance().isSelected(Session::instance().address());
  if (isWaiting() || !LoginScreen::isCurrent()) mustLogOut = true;  // else the player goes on typing
  leaveServer();
  if (!ModSettings::instance().autoLogin && !isElsewhere) tellLoss();
}

void ConnectionWatch::onConnectFail() {
  if (LoadingScreen::isCurrent()) {
    ServerList& servers = ServerList::instance();
    if (servers.fallsBack) servers.tryFirst();
    retryPending_ = servers.fallsBack;
    return;
  }
  leaveServer();
  GameCanvas& canvas = GameCanvas::instance();
  canvas.endWait();
  if (LoginScreen::shared().screen || SelectCharScr::isCurrent() || CreateCharScreen::isCurrent())
    mustLogOut = true;
  if (LoginMenuScreen::isCurrent()) return canvas.currentScreen->switchToMe();
  LoginMenuScreen::restartAttempts();
  if (RegisterScreen::isCurrent()) tellLoss();  // the form keeps what was typed
}

// On the loading screen, once a second.
void ConnectionWatch::retryConnect() {
  constexpr int pause = 1000;
  if (!retryPending_ || Clock::currentTimeMillis() - Session::instance().lastConnectTime() < pause) return;
  retryPending_ = false;
  if (LoadingScreen::isCurrent()) connect();
}
