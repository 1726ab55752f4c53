/*
 * Runs the login menu, which connects to the selected server by itself, follows redirects to other
 * servers and offers the download of missing pictures. Which page is shown follows from
 * PictureDownload, while the counters for attempts, waiting and redirects lie in state(). update()
 * moves these on in a fixed order: first the redirect, then the wait, then a new attempt to
 * connect. Selecting a server leaves the old one and starts the wait, after which
 * connectByItself() takes over.
 */
#include "login/login_menu_screen.h"

#include <algorithm>
#include <utility>

#include "automation/mod_actions.h"
#include "automation/mod_settings.h"
#include "base/clock.h"
#include "base/game_util.h"
#include "base/process.h"
#include "base/record_store.h"
#include "client/game_app.h"
#include "engine/utf8.h"
#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "login/auto_login_state.h"
#include "login/connection_watch.h"
#include "login/game_data_handshake.h"
#include "login/login_background.h"
#include "login/login_screen.h"
#include "login/mod_images.h"
#include "login/saved_account.h"
#include "login/sent_account.h"
#include "login/server_list.h"
#include "login/server_list_screen.h"
#include "login/way_in.h"
#include "net/download_step.h"
#include "net/requests/request_service.h"
#include "net/session/server_profile.h"
#include "net/session/session.h"
#include "texts/mod_texts.h"
#include "texts/text_table.h"
#include "ui/command.h"
#include "ui/game_canvas.h"
#include "world/effects/effect_layers.h"
#include "world/map/scenery.h"

namespace {

// Positions in menuButtons_, so buildMenu() must add the buttons in this order.
enum Button { PLAY_BUTTON, ACCOUNT_BUTTON, SERVER_BUTTON, DELETE_BUTTON };

// Holds only without automatic login, which goes on trying.
constexpr int ATTEMPTS = 4;  // to connect by itself
constexpr const char* DEBUG_WORD = "vtro";

// A name with a comma, the form that changeAddress() reads as an address, is not shown. The limit
// covers the words before the name, too, and cuts by characters, so that no UTF-8 sequence is
// split.
std::string playCaption() {
  constexpr size_t longest = 23;
  const TextTable& texts = TextTable::instance();
  const std::string account = SavedAccount::name();
  if (account.empty()) return texts.playNew;
  std::string caption = texts.playAccount + ": ";
  if (account.find(',') == account.npos) caption += account;
  const std::u32string characters = toCharacters(caption);
  return characters.size() > longest ? toUtf8(characters.substr(0, longest)) + "..." : caption;
}

std::string serverCaption() {
  constexpr int longest = 126;  // pixels, so that its light lies on the button, too
  return TextFont::mediumBrown().shorten(
      TextTable::instance().serverCaption + ": " + ServerList::instance().selectedName(), longest);
}

void askToDeleteData() {
  const auto deleteData = [] {
    RecordStore::deleteDownloads();
    RecordStore::deleteServerRecords();
    // The lists stay if this run was given servers of its own.
    if (MachineSettings::instance().serversOfThisRun.empty()) RecordStore::deleteServerLists();
    GameApp::instance().askForRestart(TextTable::instance().restartToUpdate);
  };
  const auto keepData = [] { GameCanvas::instance().endDlg(); };  // the menu goes on connecting
  GameCanvas::instance().startYesNoDlg(TextTable::instance().deleteDataExplain, deleteData, keepData);
}

// The automatic login would send the old account while the player types.
void changeAccount() {
  AutoLoginState::end();
  LoginScreen::instance().switchToMe();
}

// For developers: the saved account is the address "host,port", its password the word that allows it.
void changeAddress() {
  const Account typed = SavedAccount::load();
  if (typed.password == DEBUG_WORD) {
    // The name "host,port" becomes the entry "IP:host:port:0,0,0".
    const std::string address = GameUtil::replace(typed.username, ",", ":");
    ServerList::instance().storeCustomServerList("IP:" + address + ":0,0,0");
  }
  // Asks for the restart whether or not the word was right.
  GameApp::instance().askForRestart(TextTable::instance().errorRestart);
}

struct Pictures {
  struct Bar {
    ImagePtr left, middle, right;
  };
  static ImagePtr load(const char* name) {
    return Image::loadX4(std::string("/mainImage/myTexture2d") + name);
  }

  ImagePtr lights = load("stat");
  Bar filled{load("lineColor00"), load("lineColor01"), load("lineColor02")};
  Bar empty{load("lineColor20"), load("lineColor21"), load("lineColor22")};
};
// One set of pictures for each client, loaded when a bar or light is first painted.
const Pictures& pictures() { return perClient<Pictures>(); }

// Draws the whole bar each time and lets the clip cut it at visibleWidth. The middle tiles lie at
// 15, 30, 45 and 60; as 100 is no multiple of 15, one more at 70 overlaps the last of them and
// closes the gap before the right end at 85.
void paintBar(Canvas& g, const Pictures::Bar& bar, int x, int y, int visibleWidth) {
  constexpr int width = 100, tile = 15, height = 13;
  g.setClip(x, y, visibleWidth, height);
  for (int i = 1; i <= width / tile - 2; i++) g.drawImage(bar.middle, x + i * tile, y);
  g.drawImage(bar.left, x, y);
  g.drawImage(bar.middle, x + width - 2 * tile, y);
  g.drawImage(bar.right, x + width - tile, y);
  GameCanvas::instance().resetTranslate(g);
}

}  // namespace

LoginMenuScreen::LoginMenuScreen() {
  buildMenu();
  LoginBackground::setUp();
}

LoginMenuScreen& LoginMenuScreen::instance() { return madeOnFirstUse(state().screen); }

// Worked out anew at each call, so the page follows the download without being stored. Buttons
// built for the old page must be replaced by buildDownloadButton().
LoginMenuScreen::Page LoginMenuScreen::page() {
  const PictureDownload& download = PictureDownload::instance();
  if (!download.missingVersion) return Page::Menu;
  return download.isRunning ? Page::Downloading : Page::DownloadPrompt;
}

// Starts the menu afresh, with focus, effects, scenery and login form, whereas showDownload()
// renews little more than the buttons.
void LoginMenuScreen::switchToMe() {
  state().focusIndex = 0;
  EffectLayers::clearAll();
  LoginBackground::load();
  buildMenu();
  buildDownloadButton();
  center = right = nullptr;
  ModActions::instance().restartAutoItems();
  Screen::switchToMe();
  LoginScreen::dropInstance();  // the next form begins with the stored account
  LoginScreen::shared().relogSeconds = 0;
  AutoLoginState::arm();
  ModSettings::instance().setActive(false);
}

void LoginMenuScreen::showDownload() {
  LoginMenuScreen& screen = instance();
  if (GameCanvas::instance().isWaitShown()) GameCanvas::instance().endDlg();  // it covers the button
  screen.buildMenu();
  screen.buildDownloadButton();
  screen.center = screen.right = nullptr;
  // The base version on purpose: the one of this class would also reset the focus, the scenery and
  // the login form.
  screen.Screen::switchToMe();
  AutoLoginState::arm();
}

void LoginMenuScreen::restartAttempts() {
  state().autoConnect = true;
  // With no wait left, connectByItself() may act at the next update.
  state().attempts = state().connectWait = 0;
  // The message of the last attempt: while a dialog is open, the menu doesn't connect.
  if (GameCanvas::instance().isWaitShown()) GameCanvas::instance().endDlg();
}

// Keeps connectByItself() from acting until autoConnect is set again, as restartAttempts() does.
void LoginMenuScreen::endAttempts() {
  state().autoConnect = false;
  state().attempts = 0;
}

void LoginMenuScreen::selectServer() {
  const ServerList& servers = ServerList::instance();
  ConnectionWatch::instance().leaveServer();
  servers.rememberChoice();
  const int region = servers.selected().region;
  // The texts must be loaded before the waiting dialog and buildMenu() take their words from them.
  if (region != TextTable::instance().regionIndex) TextTable::instance().load(region);

  restartAttempts();
  instance().startConnectWait();
  instance().buildMenu();
}

void LoginMenuScreen::startRedirect(int server) {
  ServerList& servers = ServerList::instance();
  // A number outside the list changes nothing, and the player stays where he is.
  if (server < 0 || server >= servers.count()) return;
  // Takes the old address from the session before logOut() ends it, and the new one from the list.
  SentAccount::instance().sendOn(Session::instance().address(), servers.all.at(server).address());
  constexpr int mostRedirects = 5;  // else servers could send the player from one to the next without end
  // The sixth redirect in a row is refused: the player is logged out all the same, but the
  // selected server stays.
  const bool isRound = ++state().redirects > mostRedirects;
  if (!isRound) servers.selectedServer = server;
  GameCanvas& canvas = GameCanvas::instance();
  ConnectionWatch::instance().logOut(instance());
  canvas.endDlg();
  if (isRound) return restartRedirects();
  ConnectionWatch::instance().limitWait();
  endAttempts();  // until the new server is selected
  // From here on updateRedirect() counts the ticks, selects the server and logs in.
  state().redirectPending = true;
  state().redirectTicks = 0;
}

void LoginMenuScreen::buildMenu() {
  const TextTable& texts = TextTable::instance();
  const GameCanvas& canvas = GameCanvas::instance();
  menuButtons_ = {
      std::make_shared<Command>(playCaption(), play),
      std::make_shared<Command>(texts.changeAccount, changeAccount),
      std::make_shared<Command>(serverCaption(), ServerListScreen::showServerList),
      std::make_shared<Command>(texts.deleteData, askToDeleteData),
  };
  // Added last, so that the positions in Button stay right. The second client doesn't get it.
  if (MachineSettings::instance().debugMode && !Client::current().isSecond()) {
    menuButtons_.push_back(std::make_shared<Command>(ModTexts::CHANGE_ADDRESS, changeAddress));
  }
  const int count = static_cast<int>(menuButtons_.size());
  for (int i = 0; i < count; i++) {
    Command& button = *menuButtons_[i];
    button.setWide();
    button.x = (canvas.width - button.width) / 2;
    // Rows are 30 apart. With halfHeight 120 and four buttons they lie at 88, 118, 148 and 178; a
    // fifth moves the first one up to 73.
    button.y = canvas.halfHeight - 15 * count + 28 + 30 * i;
  }
}

// Caption, action and place depend on page(), so this must run again after each change of the
// download state.
void LoginMenuScreen::buildDownloadButton() {
  const GameCanvas& canvas = GameCanvas::instance();
  const TextTable& texts = TextTable::instance();
  const int x = canvas.halfWidth - 38;
  if (page() == Page::Downloading) {
    centerButton_ = std::make_shared<Command>(
        texts.cancelDownload, [this] { cancelDownload(); }, x, canvas.halfHeight + 65);
  } else {
    // On a low canvas the button moves up to stay in view: with a height of 120 it lies at 94
    // instead of 105.
    centerButton_ = std::make_shared<Command>(
        texts.downloadData, [this] { startDownload(); }, x,
        std::min(canvas.halfHeight + 45, canvas.height - 26));
  }
}

void LoginMenuScreen::update() {
  menuButtons_[PLAY_BUTTON]->caption = playCaption();  // the account may have changed
  menuButtons_[SERVER_BUTTON]->caption = serverCaption();
  AutoLoginState::autoLoginStep();
  LoginScreen::updateRelogin();
  updateRedirect();
  updateConnectWait();
  LoginBackground::scroll();
  if (!GameCanvas::instance().waitingPicture) connectByItself();
}

void LoginMenuScreen::updateRedirect() {
  constexpr int selectTick = 50, loginTick = 100;
  if (!isRedirecting()) return;
  // Counts to 50, selects the server, and then falls back to 50 at each update until the session
  // is open. Since the next step from there is 51, selectServer() is not called again. Once open,
  // the count runs on to 100 and the login follows.
  int& tick = state().redirectTicks;
  if (++tick == selectTick) selectServer();
  // Once connected, the server has a second to offer its data.
  if (tick > selectTick && Session::instance().state() != SessionState::Open) tick = selectTick;
  if (tick < loginTick) return;
  endRedirect();
  if (page() == Page::Menu) LoginScreen::instance().loginByItself();  // else a download comes first
}

void LoginMenuScreen::startConnectWait() {
  // Counted in updates. Until it is over, connectByItself() doesn't try again.
  state().connectWait = ModSettings::instance().autoLogin ? 120 : 30;
  GameCanvas& canvas = GameCanvas::instance();
  // Who comes back to an automatic login still reads what the server has said last.
  if (!canvas.isNoticeShown()) canvas.startCancelDlg(TextTable::instance().pleaseWait);
}

void LoginMenuScreen::updateConnectWait() {
  GameCanvas& canvas = GameCanvas::instance();
  int& updatesLeft = state().connectWait;
  if (updatesLeft < 1) return;
  const SessionState session = Session::instance().state();
  // An open session ends the wait at once. An idle one lets it run out first, and one that is
  // still connecting holds it at 1, so the dialog stays until the outcome is known.
  if (session == SessionState::Open || (session == SessionState::Idle && updatesLeft == 1)) {
    updatesLeft = 0;
    if (canvas.isWaitShown()) canvas.endDlg();
  } else if (updatesLeft > 1) {
    updatesLeft--;  // the last one stays as long as the client is still connecting
  }
}

void LoginMenuScreen::connectByItself() {
  GameCanvas& canvas = GameCanvas::instance();
  // The player reads an open box first. With automatic login nobody may be there to close it.
  const bool isAutomatic = ModSettings::instance().autoLogin;
  // Each condition has to hold in the same update. The screen is compared as well, so that no
  // attempt starts while another one is shown.
  const bool isWanted = page() == Page::Menu && state().autoConnect && state().connectWait < 1 &&
                        Session::instance().state() != SessionState::Open && canvas.currentScreen == this &&
                        (isAutomatic || !canvas.currentDialog);
  if (!isWanted) return;
  const Session& session = Session::instance();
  // If a connection is already being made, no attempt is counted and only the wait begins.
  if (session.state() == SessionState::Idle) {
    // The counts 0 to 3 allow an attempt; at 4 the message comes instead. Its dialog then keeps
    // isWanted false, so it isn't opened again at each update.
    if (!isAutomatic && state().attempts >= ATTEMPTS) {
      endRedirect();  // its waiting picture lies over the message
      return canvas.startOKDlg(TextTable::instance().serverDownOrNoSignal);
    }
    ConnectionWatch::instance().connect();
    if (session.state() == SessionState::Idle) return;  // too soon after the last attempt
    state().attempts++;
  }
  startConnectWait();
}

void LoginMenuScreen::updateKey() {
  GameCanvas& canvas = GameCanvas::instance();
  const auto performed = [&](const CommandPtr& button) {
    if (!button->takeTap()) return false;
    button->perform();
    return true;
  };
  if (page() != Page::Menu) {
    // Held by a pointer of its own, for the action may replace centerButton_ and would otherwise
    // destroy the button while it runs.
    const CommandPtr button = centerButton_;
    if (button && canvas.keyPressed[KeyCodes::FIRE]) {
      // Cleared before the action, so that the same press isn't taken again by what follows.
      canvas.keyPressed[KeyCodes::FIRE] = false;
      button->perform();
    } else if (button) {
      performed(button);
    }
    return Screen::updateKey();
  }

  const auto buttons = menuButtons_;  // a copy: an action may replace the buttons
  const int count = static_cast<int>(buttons.size());
  for (int i = 0; i < count; i++) {
    if (!performed(buttons[i])) continue;
    // The focus follows the tap, so the arrow keys go on from the button used last.
    state().focusIndex = i;
    return;
  }
  if (secondClientButton().takeTap()) return;

  // Reads and clears a key in one step, which keeps Screen::updateKey() below from seeing it
  // again.
  const auto takeKey = [&](int key) { return std::exchange(canvas.keyPressed[key], false); };
  int& focus = state().focusIndex;
  if (takeKey(KeyCodes::DOWN)) focus = (focus + 1) % count;
  // Adding count avoids a negative remainder: with four buttons, up from 0 leads to 3.
  if (takeKey(KeyCodes::UP)) focus = (focus + count - 1) % count;
  for (int i = 0; i < count; i++) buttons[i]->focused |= i == focus;
  if (takeKey(KeyCodes::FIRE)) return buttons[focus]->perform();
  Screen::updateKey();
}

void LoginMenuScreen::play() { LoginScreen::instance().play(); }

void LoginMenuScreen::startDownload() {
  PictureDownload& download = PictureDownload::instance();
  if (download.isRunning) return;
  // Keeps the version, but gives the file counts their starting values again. From here on page()
  // is Downloading, which buildDownloadButton() needs to offer the cancel button.
  download = {download.missingVersion, true};
  buildDownloadButton();
  // Has to come before the request, since isExpected() tells whether the set was asked for.
  GameDataHandshake::instance().expect(GameDataHandshake::General);
  RequestService::instance().requestGameData();
  RequestService::instance().requestResource(DownloadStep::COUNT);
}

// Leaves the server before the received files are deleted. Ending the attempts keeps the menu from
// connecting again right after the cancel.
void LoginMenuScreen::cancelDownload() {
  ConnectionWatch::instance().leaveServer();
  endAttempts();
  RecordStore::deleteResources();
  switchToMe();
}

void LoginMenuScreen::paint(Canvas& g) {
  GameCanvas& canvas = GameCanvas::instance();
  if (page() == Page::Menu) {
    Scenery::instance().paintBackground(g);
    canvas.resetTranslate(g);
  } else {
    g.setColor(0);
    g.fillRect(0, 0, canvas.width, canvas.height);
    Scenery::instance().paintCover(g);
  }
  const auto writeAtRight = [&](const std::string& text, int y) {
    TextFont::smallWhite().drawStringOutlined(g, text, canvas.width - 2, y, TextFont::RIGHT);
  };
  writeAtRight(ServerList::instance().webAddress, 2);
  writeAtRight("v" + ServerProfile::VERSION + " (x" + std::to_string(Canvas::shared().zoom) + ")", 17);
  if (Clock::instance().debugLog) {
    const bool isIdle = Session::instance().state() == SessionState::Idle;
    writeAtRight(ServerList::instance().selectedName() + (isIdle ? " disconnect" : " connected"), 32);
  }
  // An open dialog takes the place of the logo and the buttons; the scenery and the texts at the
  // right stay.
  if (!canvas.currentDialog) {
    if (page() == Page::Menu) {
      paintMenu(g);
    } else {
      paintDownload(g);
    }
  }
  Screen::paint(g);
}

void LoginMenuScreen::paintMenu(Canvas& g) {
  const GameCanvas& canvas = GameCanvas::instance();
  const int count = static_cast<int>(menuButtons_.size());
  // With halfHeight 120 and four buttons the logo is at 45, above the first button at 88. On a low
  // canvas it goes no higher than 25.
  ModImages::instance().paintLogo(g, canvas.halfWidth, std::max(canvas.halfHeight - 15 * (count + 1), 25));
  for (const CommandPtr& button : menuButtons_) button->paint(g);
  paintConnectionIcon(g);
  secondClientButton().paint(g);
}

void LoginMenuScreen::paintConnectionIcon(Canvas& g) const {
  constexpr int size = 7;
  // The order of the lights in the picture from top to bottom, as the value times 7 is the row to
  // cut from.
  enum Light { GREEN, YELLOW, RED };
  const Command& button = *menuButtons_[SERVER_BUTTON];
  const SessionState session = Session::instance().state();
  const bool isConnecting = session == SessionState::Connecting;
  // Blinks while connecting: left out in ticks 0 to 10 of each 20, painted in 11 to 19.
  if (isConnecting && GameCanvas::instance().gameTick % 20 <= 10) return;
  // Places the light 12 to the left of the centred caption. In a button 160 wide with a caption of
  // 100, that is 30 - 12 = 18 from its edge.
  const int x = button.x + (button.width - TextFont::mediumBrown().getWidth(button.caption)) / 2 - 12;
  const int row = isConnecting ? YELLOW : session == SessionState::Open ? GREEN : RED;
  g.drawRegion(pictures().lights, 0, row * size, size, size, 0, x, button.y + 9, 0);
}

void LoginMenuScreen::paintDownload(Canvas& g) {
  const GameCanvas& canvas = GameCanvas::instance();
  const TextTable& texts = TextTable::instance();
  const PictureDownload& download = PictureDownload::instance();
  const int percent = GameUtil::share(100, download.filesReceived, download.filesExpected);
  ModImages::instance().paintLogo(g, canvas.halfWidth, canvas.halfHeight - 32);
  const std::string text =
      download.isRunning ? texts.loadingDots + std::to_string(percent) + "%" : texts.pleaseDownloadData;
  TextFont::mediumWhite().drawStringOutlined(g, text, canvas.halfWidth, canvas.halfHeight + 24,
                                             TextFont::CENTER);
  if (download.isRunning) {
    const int x = canvas.halfWidth - 50, y = canvas.halfHeight + 45;
    paintBar(g, pictures().empty, x, y, 100);
    // The bar is 100 pixels wide, so the percentage is its visible width as well. The empty bar,
    // painted first, shows in the rest.
    paintBar(g, pictures().filled, x, y, percent);
  }
  if (centerButton_) centerButton_->paint(g);
}
