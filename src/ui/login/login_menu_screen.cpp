/*
 * Runs the first menu and the download prompt as two modes of one screen, chosen by menuMode. The
 * state in Shared belongs to the client, not to the screen object, so the static entry points can
 * change it before a screen exists. An update advances the automatic login, a pending redirect,
 * the current connection wait and the scenery, and may then start another attempt to connect. Taps
 * and keys lead to perform(). Captions are fixed when buildMenu() runs, so a new account, server
 * or language needs another call.
 */
#include "ui/login/login_menu_screen.h"

#include <algorithm>
#include <utility>

#include "app/game_app.h"
#include "app/game_canvas.h"
#include "automation/mod_actions.h"
#include "automation/mod_buttons.h"
#include "automation/mod_controller.h"
#include "automation/mod_settings.h"
#include "base/clock.h"
#include "base/record_store.h"
#include "engine/utf8.h"
#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "net/requests/request_service.h"
#include "net/session/server_profile.h"
#include "net/session/session.h"
#include "texts/mod_texts.h"
#include "texts/text_table.h"
#include "ui/login/account_list.h"
#include "ui/login/login_background.h"
#include "ui/login/login_screen.h"
#include "ui/login/mod_images.h"
#include "ui/login/server_list.h"
#include "ui/login/server_list_screen.h"
#include "ui/widgets/command.h"
#include "ui/widgets/notice_box.h"
#include "world/char/char.h"
#include "world/effects/effect_layers.h"
#include "world/world_screen.h"

namespace {

enum Action {
  START_DOWNLOAD = 2,
  PLAY = 3,
  CANCEL_DOWNLOAD = 4,
  CHANGE_ACCOUNT = 7,
  ASK_DELETE_DATA = 14,
  DELETE_DATA = 15,
  KEEP_DATA = 16,
  CHOOSE_SERVER = 17,
};
// Positions in menuButtons_, in the order in which buildMenu() fills it; paintConnectionIcon()
// finds the server button this way.
enum Button { PLAY_BUTTON, ACCOUNT_BUTTON, SERVER_BUTTON, DELETE_BUTTON };

constexpr int CHANGE_ADDRESS = 109;  // of the automation
constexpr int CONNECTED = 2;
constexpr int ATTEMPTS = 4;          // to connect by itself

bool hasText(const std::optional<std::string>& text) { return text && !text->empty(); }

std::string playCaption() {
  constexpr size_t longest = 23;
  const TextTable& texts = TextTable::getInstance();
  const auto account = RecordStore::loadString("acc");
  if (!hasText(account)) return texts.playNew;
  std::string caption = texts.playAccount + ": ";
  // A stored name with a comma is not shown; the caption then ends after the colon.
  if (account->find(',') == account->npos) caption += *account;
  // The length is counted and cut in characters, not bytes, so a letter of several UTF-8 bytes is
  // never split. A caption of 30 characters keeps its first 23 and gets "..." after them.
  const std::u32string characters = toCharacters(caption);
  return characters.size() > longest ? toUtf8(characters.substr(0, longest)) + "..." : caption;
}

std::string serverCaption() {
  return TextTable::getInstance().serverCaption + ": " + ServerList::getInstance().selectedName();
}

bool hasResources() {
  const auto version = RecordStore::loadString("ResVersion");
  // A missing version, or one that does not start with a positive number, counts as no resources.
  return version && std::atoi(version->c_str()) > 0;
}

}  // namespace

LoginMenuScreen::LoginMenuScreen() {
  buildMenu();
  LoginBackground::setUp();
}

void LoginMenuScreen::showLoginMenu() {
  auto& screen = GameCanvas::getInstance().serverListScreen;
  if (!screen) screen = std::make_shared<LoginMenuScreen>();
  screen->switchToMe();
}

// Opens the menu in a fresh state. The buttons are rebuilt because the stored account or the
// chosen server may have changed since they were made.
void LoginMenuScreen::switchToMe() {
  GameCanvas& canvas = GameCanvas::getInstance();
  Shared& state = shared();
  state.focusIndex = 0;
  EffectLayers::clearAll();
  // Without resources the mode stays as it was, so a caller that wants the menu in that case sets
  // menuMode itself, as cancelDownload() does.
  if (hasResources()) state.menuMode = true;
  LoginBackground::load();
  state.resourcesReady = true;
  buildMenu();
  center = right = nullptr;
  // While this flag is set, update() makes no attempt to connect.
  Char::shared().globalPause = false;
  ModActions::getInstance().restartAutoItems();
  Screen::switchToMe();
  canvas.loginScreen.reset();  // the next one starts from the stored account
  AutoLoginState::arm();
  ModSettings::getInstance().setActive(false);
}

// Sets the mode before it builds the button, and leaves autoConnect as it is. No attempt to
// connect starts from the prompt, since connectByItself() needs menuMode.
void LoginMenuScreen::resetToDownload() {
  GameCanvas& canvas = GameCanvas::getInstance();
  if (!canvas.serverListScreen) canvas.serverListScreen = std::make_shared<LoginMenuScreen>();
  LoginMenuScreen& screen = *canvas.serverListScreen;
  Shared& state = shared();
  state.menuMode = state.resourcesReady = state.downloading = false;
  state.downloadPercent = state.downloadCount = 0;
  Char::shared().globalPause = false;
  screen.buildMenu();
  screen.buildDownloadButton();
  // Calls the base version on purpose: this class's own switchToMe() would set resourcesReady
  // again and, with resources stored, turn the menu back on.
  screen.Screen::switchToMe();
}

void LoginMenuScreen::resetAfterDisconnect() {
  shared().downloadGate = true;
  resetToDownload();
}

// Drops the old connection and prepares a new one, but does not connect itself. It starts a wait,
// and when that is over connectByItself() makes the first attempt from update().
void LoginMenuScreen::selectServer() {
  const ServerList& servers = ServerList::getInstance();
  Session::getInstance().close();
  servers.publishSelected();
  RecordStore::saveInt("svselect", servers.selectedServer);
  RecordStore::saveIntSecond("svselect", servers.selectedServer);
  const int region = servers.serverRegions.at(servers.selectedServer);
  // The texts are loaded before buildMenu() below, so that the new captions are in the language of
  // the new server's region.
  if (region != TextTable::getInstance().regionIndex) TextTable::getInstance().load(region);

  Shared& state = shared();
  state.menuMode = state.autoConnect = true;
  // Clearing the count gives the new server its full number of attempts; autoConnect may have been
  // turned off by a cancelled download.
  state.retryTicks = 0;
  state.connState = -1;
  const auto& screen = GameCanvas::getInstance().serverListScreen;
  // Without a screen the state above is enough: the menu builds its buttons when it is created.
  if (!screen) return;
  screen->startConnectWait();
  screen->buildMenu();
}

// Notes the new server and closes the connection; updateRedirect() does the rest over the next
// updates. An index outside the list is ignored and leaves the current connection alone.
void LoginMenuScreen::startRedirect(int server) {
  ServerList& servers = ServerList::getInstance();
  if (server < 0 || server >= servers.count()) return;
  servers.selectedServer = server;
  GameCanvas& canvas = GameCanvas::getInstance();
  canvas.doResetToLoginScr(*canvas.serverListScreen);
  Session::getInstance().close();
  canvas.endDlg();
  shared().redirectPending = true;
  shared().redirectTicks = 0;
}

void LoginMenuScreen::buildMenu() {
  const TextTable& texts = TextTable::getInstance();
  const GameCanvas& canvas = GameCanvas::getInstance();
  menuButtons_ = {
      std::make_shared<Command>(playCaption(), this, PLAY),
      std::make_shared<Command>(texts.changeAccount, this, CHANGE_ACCOUNT),
      std::make_shared<Command>(serverCaption(), this, CHOOSE_SERVER),
      std::make_shared<Command>(texts.deleteData, this, ASK_DELETE_DATA),
  };
  // The fifth button is for the first client in debug mode. It hands over the stored account and
  // password joined by |, with an empty text for one that is missing.
  if (ServerProfile::debugMode && !Client::current().isSecond()) {
    const std::string login =
        RecordStore::loadString("acc").value_or("") + "|" + RecordStore::loadSecret("pass").value_or("");
    menuButtons_.push_back(
        std::make_shared<Command>(ModTexts::changeAddress, &ModController::getInstance(), CHANGE_ADDRESS, login));
  }
  const int count = static_cast<int>(menuButtons_.size());
  for (int i = 0; i < count; i++) {
    Command& button = *menuButtons_[i];
    button.setType();
    button.x = (canvas.width - button.width) / 2;
    // Centres the column around the middle of the screen. With a halfHeight of 120, four buttons
    // stand at 88, 118, 148 and 178, and five begin at 73.
    button.y = canvas.halfHeight - 15 * count + 28 + 30 * i;
  }
}

void LoginMenuScreen::buildDownloadButton() {
  const GameCanvas& canvas = GameCanvas::getInstance();
  // Low screens keep the button above the lower edge: with a height of 120 it stands at 94 instead
  // of 105.
  const int y = std::min(canvas.halfHeight + 45, canvas.height - 26);
  centerButton_ = std::make_shared<Command>(TextTable::getInstance().downloadData, this, START_DOWNLOAD, ActionParam(),
                                            canvas.halfWidth - 38, y);
  center = right = nullptr;
}

// The order lets one update finish a wait and begin the next attempt. The automatic login may
// change the screen in the first step, which is why connectByItself() checks that this one is
// still current.
void LoginMenuScreen::update() {
  AutoLoginState::autoLoginStep();
  updateRedirect();
  updateConnectWait();
  LoginBackground::scroll();
  if (!Char::shared().globalPause) connectByItself();
}

// Counts updates since startRedirect(): at 50 it selects the server, which starts the connecting,
// and at 100 it logs in and asks for the characters. It advances in this screen's update and
// stands still while another screen is shown.
void LoginMenuScreen::updateRedirect() {
  constexpr int selectTick = 50, loginTick = 100;
  Shared& state = shared();
  if (!state.redirectPending) return;
  state.redirectTicks++;
  // The test for equality makes the selection happen once in the count.
  if (state.redirectTicks == selectTick) selectServer();
  if (state.redirectTicks < loginTick) return;
  // Cleared before the login, so that the next update does not send it again.
  state.redirectPending = false;
  state.redirectTicks = 0;
  GameCanvas::getInstance().getLoginScreen().loginWithSavedAccount();
  RequestService::instance().requestSelectChar();
}

void LoginMenuScreen::startConnectWait() {
  // Automatic login gives an attempt four times as many updates before the next one.
  shared().connectWait = ModSettings::getInstance().autoLogin ? 120 : 30;
  GameCanvas::getInstance().startCancelDlg(TextTable::getInstance().pleaseWait);
}

// Ends the wait at once when the connection stands, otherwise when the updates have run out and
// the session is no longer connecting.
void LoginMenuScreen::updateConnectWait() {
  Shared& state = shared();
  if (state.connectWait < 1) return;
  state.connectWait--;
  const bool isOver = state.connectWait < 1 && !Session::getInstance().connecting();
  if (isOver || state.connState == CONNECTED) {
    state.connectWait = 0;
    GameCanvas::getInstance().endDlg();
  } else {
    // While the session is still connecting the count is held at 1. Each further update takes it
    // to 0, asks again and puts it back, so no second attempt starts beside the first.
    state.connectWait = std::max(state.connectWait, 1);  // a slow server still answers
  }
}

void LoginMenuScreen::connectByItself() {
  Shared& state = shared();
  GameCanvas& canvas = GameCanvas::getInstance();
  // An open message is read first; closing it ends the attempts.
  const bool isWanted = state.menuMode && state.autoConnect && state.connState != CONNECTED &&
                        state.connectWait < 1 && canvas.currentScreen == this && !canvas.currentDialog;
  if (!isWanted) return;
  // Automatic login tries without limit. Otherwise retryTicks goes from 0 to 4, and the next time
  // round the message appears instead of a fifth attempt.
  if (ModSettings::getInstance().autoLogin || state.retryTicks < ATTEMPTS) {
    state.retryTicks++;
    startConnectWait();
    canvas.connect();
  } else {
    canvas.startOKDlg(TextTable::getInstance().serverDownOrNoSignal);
  }
}

// Handles the one button of the download prompt or the column of the menu. In the menu a tap goes
// before the keys, and a performed button ends the handling, as its action may have opened another
// screen.
void LoginMenuScreen::updateKey() {
  GameCanvas& canvas = GameCanvas::getInstance();
  Shared& state = shared();
  const auto performed = [&](const CommandPtr& button) {
    if (!button->isPointerOn()) return false;
    button->perform();
    return true;
  };
  if (!state.menuMode) {
    // A copy keeps the button alive while it performs, because starting a download puts another
    // one into centerButton_.
    const CommandPtr button = centerButton_;
    if (button && canvas.keyPressed[KeyCodes::FIRE]) {
      // The key is cleared before the action, so that whatever the action opens does not see the
      // same press.
      canvas.keyPressed[KeyCodes::FIRE] = false;
      button->perform();
    } else if (button) {
      performed(button);
    }
    return Screen::updateKey();
  }

  const auto buttons = menuButtons_;  // an action may build them anew
  const int count = static_cast<int>(buttons.size());
  for (int i = 0; i < count; i++) {
    if (!performed(buttons[i])) continue;
    state.focusIndex = i;
    return;
  }
  if (ModButtons::getInstance().tapLoginButton()) return;

  // Reads and clears a key in one step, so that a press moves the focus once.
  const auto takeKey = [&](int key) { return std::exchange(canvas.keyPressed[key], false); };
  if (takeKey(KeyCodes::DOWN)) state.focusIndex = (state.focusIndex + 1) % count;
  // Adding count keeps the value from going below zero: from 0 with four buttons, (0 + 4 - 1) % 4
  // is 3, the last one.
  if (takeKey(KeyCodes::UP)) state.focusIndex = (state.focusIndex + count - 1) % count;
  // Adds the focus of the keys to whatever focus a button already has, and takes none away.
  for (int i = 0; i < count; i++) buttons[i]->focused |= i == state.focusIndex;
  if (takeKey(KeyCodes::FIRE)) return buttons[state.focusIndex]->perform();
  Screen::updateKey();
}

void LoginMenuScreen::perform(int actionId, const ActionParam& param) {
  GameCanvas& canvas = GameCanvas::getInstance();
  const TextTable& texts = TextTable::getInstance();
  switch (actionId) {
    case START_DOWNLOAD: return startDownload();
    case PLAY: return play();
    case CANCEL_DOWNLOAD: return cancelDownload();
    case CHANGE_ACCOUNT: return canvas.getLoginScreen().switchToMe();
    // Nothing is deleted yet: the two answers come back here as DELETE_DATA and KEEP_DATA.
    case ASK_DELETE_DATA:
      return canvas.startYesNoDlg(texts.deleteDataExplain,
                                  std::make_shared<Command>(texts.captionYes, this, DELETE_DATA),
                                  std::make_shared<Command>(texts.captionNo, this, KEEP_DATA));
    case DELETE_DATA:
      RecordStore::deleteDownloads();
      return canvas.askForRestart(texts.restartToUpdate);
    case KEEP_DATA:
      NoticeBox::hide();
      return canvas.endDlg();
    case CHOOSE_SERVER: return ServerListScreen::showServerList();
  }
}

// Logs in with the stored account or, failing that, with the guest account of this server. With
// neither it asks the server for a new guest account.
void LoginMenuScreen::play() {
  GameCanvas& canvas = GameCanvas::getInstance();
  LoginScreen& form = canvas.getLoginScreen();
  // The form comes first, so that messages and a request for a missing password appear on it.
  form.switchToMe();
  if (hasText(RecordStore::loadString("acc")) || hasText(RecordStore::loadString(LoginScreen::guestAccountKey()))) {
    return form.loginWithSavedAccount();
  }
  canvas.connect();
  canvas.waitCheckTime = Clock::currentTimeMillis() + LoginScreen::ANSWER_MILLIS;
  RequestService::instance().requestGuestAccount("");
  if (Session::getInstance().connected()) {
    canvas.startWait();
  } else {
    canvas.startOKDlg(TextTable::getInstance().serverDownOrNoSignal);
  }
}

// Sends the two requests that begin a download, unless one is running already.
void LoginMenuScreen::startDownload() {
  const GameCanvas& canvas = GameCanvas::getInstance();
  Shared& state = shared();
  // Opened before the requests go out, or their answers would be ignored.
  state.downloadGate = false;
  // Replaced ahead of the check below, so that a running download also shows the button that
  // cancels it.
  centerButton_ = std::make_shared<Command>(TextTable::getInstance().cancelDownload, this, CANCEL_DOWNLOAD,
                                            ActionParam(), canvas.halfWidth - 38, canvas.halfHeight + 65);
  if (state.downloading) return;
  state.downloading = true;
  RequestService::instance().requestGameData();
  RequestService::instance().requestResource(1);
}

// Closes the connection first, so that no more files arrive, then deletes the resources and
// returns to the menu.
void LoginMenuScreen::cancelDownload() {
  Session::getInstance().close();
  Shared& state = shared();
  // With autoConnect off the menu stays disconnected until selectServer() turns it on again.
  state.autoConnect = state.downloading = false;
  state.retryTicks = state.connState = 0;
  // Set here because switchToMe() would not find resources any more and would keep the prompt.
  state.menuMode = true;
  RecordStore::deleteResources();
  switchToMe();
}

void LoginMenuScreen::paint(Canvas& g) {
  GameCanvas& canvas = GameCanvas::getInstance();
  const Shared& state = shared();
  const TextFont &font = TextFont::smallWhite(), &shadow = TextFont::smallGray();
  if (state.menuMode) {
    canvas.paintBackground(g);
    // The corner texts count from the edge of the screen, so any shift left by the scenery is
    // undone first.
    canvas.resetTranslate(g);
  } else {
    g.setColor(0);
    g.fillRect(0, 0, canvas.width, canvas.height);
    ModImages::getInstance().paintBackground(g);
  }
  const auto corner = [&](const std::string& text, int y) {
    font.drawStringShadowed(g, text, canvas.width - 2, y, TextFont::RIGHT, shadow);
  };
  corner(ServerList::getInstance().webAddress, 2);
  corner("v" + GameApp::getInstance().version + " (x" + std::to_string(Canvas::shared().zoom) + ")", 17);
  if (Clock::shared().debugLog) {
    corner(ServerList::getInstance().selectedName() + (state.connState != 0 ? " connected" : " disconnect"), 32);
  }
  // An open dialog takes the place of the buttons and the logo; the scenery and corner texts stay.
  if (!canvas.currentDialog) {
    if (state.menuMode) {
      paintMenu(g);
    } else {
      paintDownload(g);
    }
  }
  Screen::paint(g);
}

void LoginMenuScreen::paintMenu(Canvas& g) {
  const GameCanvas& canvas = GameCanvas::getInstance();
  const int count = static_cast<int>(menuButtons_.size());
  // The logo stands above the column but never higher than 25: four buttons and a halfHeight of
  // 120 give 45, while a halfHeight of 80 would give 5 and is raised.
  ModImages::getInstance().paintLogo(g, canvas.halfWidth, std::max(canvas.halfHeight - 15 * (count + 1), 25));
  for (const CommandPtr& button : menuButtons_) button->paint(g);
  paintConnectionIcon(g);
  ModButtons::getInstance().paintLoginButton(g);
}

void LoginMenuScreen::paintConnectionIcon(Canvas& g) const {
  constexpr int size = 7;
  enum Light { GREEN, YELLOW, RED };
  const Command& button = *menuButtons_[SERVER_BUTTON];
  const int state = shared().connState;
  const bool isConnecting = state == -1;
  // Makes the light blink while connecting: of every 20 ticks it is hidden for 11 and shown for 9.
  if (isConnecting && GameCanvas::getInstance().gameTick % 20 <= 10) return;
  // The light stands 12 left of the centred caption. A button 160 wide with a caption of 100 puts
  // it 18 from the button's edge.
  const int x = button.x + (button.width - TextFont::mediumBrown().getWidth(button.caption)) / 2 - 12;
  // The three lights lie below each other in the image, 7 apart, in the order of the enum: red
  // begins at 14.
  const int row = isConnecting ? YELLOW : state == CONNECTED ? GREEN : RED;
  g.drawRegion(WorldScreen::shared().statImage, 0, row * size, size, size, 0, x, button.y + 9, 0);
}

void LoginMenuScreen::paintDownload(Canvas& g) {
  const GameCanvas& canvas = GameCanvas::getInstance();
  const TextTable& texts = TextTable::getInstance();
  const TextFont& heading = TextFont::mediumWhite();
  const Shared& state = shared();
  ModImages::getInstance().paintLogo(g, canvas.halfWidth, canvas.halfHeight - 32);
  const std::string text = state.downloading ? texts.loadingDots + std::to_string(state.downloadPercent) + "%"
                                             : texts.pleaseDownloadData;
  heading.drawStringShadowed(g, text, canvas.halfWidth, canvas.halfHeight + 24, TextFont::CENTER, TextFont::mediumDarkGreen());
  if (state.downloading) {
    const WorldScreen::Shared& world = WorldScreen::shared();
    const auto bar = [&](const ImagePtr& left, const ImagePtr& middle, const ImagePtr& end, int percent) {
      WorldScreen::paintTiledBar(g, left, middle, end, canvas.halfWidth - 50, canvas.halfHeight + 45, 100, percent);
      // Undone after each bar, since the next bar and the button are placed from the screen's
      // corner.
      GameCanvas::getInstance().resetTranslate(g);
    };
    // The full bar is the empty track; the progress is drawn over it and must come second.
    bar(world.lineColor20Image, world.lineColor21Image, world.lineColor22Image, 100);
    bar(world.lineColor00Image, world.lineColor01Image, world.lineColor02Image, state.downloadPercent);
  }
  if (centerButton_) centerButton_->paint(g);
}
