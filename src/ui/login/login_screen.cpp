/*
 * Shows the login form, which doubles as the registration form and as the panel of remembered
 * accounts. The OK button only stores what was typed and returns to the menu; the login itself is
 * sent from the "acc" and "pass" records by loginWithSavedAccount(). What was sent is kept in the
 * form until the matching save method is called. Flags about the running login are in the shared
 * state, because the form can be dropped and made anew in the meantime. Several actions do drop
 * it, so update() and updateKey() hold a reference while they run.
 */
#include "ui/login/login_screen.h"

#include <algorithm>
#include <charconv>

#include "app/game_app.h"
#include "app/game_canvas.h"
#include "automation/mod_controller.h"
#include "base/clock.h"
#include "base/record_store.h"
#include "engine/utf8.h"
#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "net/requests/request_service.h"
#include "net/session/server_profile.h"
#include "net/session/session.h"
#include "panel/panel_screen.h"
#include "sound/sound_cues.h"
#include "sound/sound_func.h"
#include "texts/mod_texts.h"
#include "texts/text_table.h"
#include "ui/login/account_list.h"
#include "ui/login/login_background.h"
#include "ui/login/login_menu_screen.h"
#include "ui/login/mod_images.h"
#include "ui/login/server_list.h"
#include "ui/widgets/chat_popup.h"
#include "ui/widgets/command.h"
#include "ui/widgets/frame_painter.h"
#include "world/char/char.h"

namespace {

constexpr int OK = 2008, REGISTER = 2002, CONFIRM_REGISTER = 4000, CANCEL_REGISTER = 10021;
constexpr int OPEN_ACCOUNTS = 101, CLOSE_ACCOUNTS = 104;  // of the automation
constexpr int CLOSE_DIALOG = 8882;                        // of the canvas
constexpr int REMEMBER = 1, FORGET = 2;  // in the record "check"

bool isWholeNumber(const std::string& text) {
  int64_t value;
  // The number has to fill the whole text and fit into 64 bits: "0912345678" passes, while "12a",
  // "+84" and an empty text do not.
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  return error == std::errc() && end == text.data() + text.size();
}

bool isPhoneNumber(const std::string& text) {
  // Length and beginning are all that is tested, so the caller makes sure of the digits first.
  return text.size() >= 8 && text.size() <= 12 && (text.starts_with("0") || text.starts_with("84"));
}

}  // namespace

std::string LoginScreen::guestAccountKey() {
  // Each server has its own guest account: server 2 uses the key "userAo2".
  return "userAo" + std::to_string(ServerList::getInstance().selectedServer);
}

// Builds the fields, fills them from the records and makes the commands. The commands have to
// exist before placeButtons() and chooseSoftKeys(), which use them. The two for the list belong to
// AccountList and are replaced with every new form.
LoginScreen::LoginScreen() {
  const TextTable& texts = TextTable::getInstance();
  const GameCanvas& canvas = GameCanvas::getInstance();
  GameCanvas::getInstance().hideKeyboard();
  for (InputField* field : {&accountField_, &passwordField_}) {
    field->width = canvas.width < 200 ? 140 : 160;
    field->height = Screen::shared().cmdBarHeight + 2;
  }
  accountField_.placeholder = texts.accountCaption;
  passwordField_.placeholder = texts.passwordCaption;
  passwordField_.setMode(InputField::INPUT_PASSWORD);
  // Any value but FORGET counts as yes, so a player who never chose is remembered.
  rememberLogin_ = RecordStore::loadInt("check") != FORGET;
  refillFields();

  AccountList& accounts = AccountList::getInstance();
  okCommand_ = std::make_shared<Command>(texts.captionOk, this, OK);
  registerCommand_ = std::make_shared<Command>(texts.registerCaption, this, REGISTER);
  cancelRegisterCommand_ = std::make_shared<Command>(texts.captionCancel, this, CANCEL_REGISTER);
  ModController* automation = &ModController::getInstance();
  accounts.openListCommand = std::make_shared<Command>(ModTexts::accountList, automation, OPEN_ACCOUNTS);
  accounts.closeListCommand = std::make_shared<Command>(texts.captionClose, automation, CLOSE_ACCOUNTS);
  placeButtons();
  chooseSoftKeys();
  accounts.loadAccounts();
}

// Two commands share each place, as chooseSoftKeys() shows one of a pair: OK or register on the
// left, the list or cancel on the right.
void LoginScreen::placeButtons() {
  const GameCanvas& canvas = GameCanvas::getInstance();
  const auto place = [&](const CommandPtr& command, int dx) {
    command->x = canvas.halfWidth + dx;
    command->y = canvas.halfHeight + 80;
  };
  place(cancelRegisterCommand_, 3);
  if (canvas.height <= 199) return;  // the others stay in the soft-key bar
  place(okCommand_, -84);
  place(registerCommand_, -84);
  place(AccountList::getInstance().openListCommand, 3);
}

void LoginScreen::switchToMe() {
  // The second client does not stop the music track, but the sounds are stopped for either client.
  if (!Client::current().isSecond()) SoundFunc::getInstance().stopTrack();
  SoundCues::instance().stopAllSounds();
  accountField_.setFocus(false);
  passwordField_.setFocus(false);
  LoginBackground::load();
  Screen::switchToMe();
  AutoLoginState::arm();
}

// Empty or missing records leave the fields untouched; emptying them takes clearFields().
void LoginScreen::refillFields() {
  if (const auto account = RecordStore::loadString("acc"); account && !account->empty()) {
    accountField_.setText(*account);
  }
  if (const auto password = RecordStore::loadSecret("pass"); password && !password->empty()) {
    passwordField_.setText(*password);
  }
}

void LoginScreen::clearFields() {
  accountField_.clear();
  passwordField_.clear();
}

// Sends a login from the records, not from the fields. A stored account goes before the guest
// account of the server, and with neither it returns without a message. guestLogin is set anew on
// each call and tells the rest of the form which kind it was.
void LoginScreen::loginWithSavedAccount() {
  std::string account = RecordStore::loadString("acc").value_or("");
  std::optional<std::string> password;
  shared().guestLogin = false;
  if (!account.empty()) {
    password = RecordStore::loadSecret("pass");
  } else {
    account = RecordStore::loadString(guestAccountKey()).value_or("");
    if (account.empty()) return;
    shared().guestLogin = true;
    password = ServerProfile::guestPassword;
  }
  // No password record stops the login silently, while an empty one moves the focus to the
  // password field so that the player can type it.
  if (!password) return;
  if (password->empty()) {
    focusIndex_ = 1;
    return focusField();
  }

  GameCanvas& canvas = GameCanvas::getInstance();
  canvas.connect();
  // Remembered for saveRememberedLogin(), since the fields may hold something else by then.
  sent_ = {account, *password};
  RequestService::instance().login(account, *password, GameApp::getInstance().version, shared().guestLogin ? 1 : 0);
  // Decides between waiting for an answer and the message that the server cannot be reached.
  if (Session::getInstance().connected()) {
    canvas.startWait();
  } else {
    canvas.startOKDlg(TextTable::getInstance().serverDownOrNoSignal);
  }
  focusIndex_ = 0;
  if (!shared().guestLogin) {
    // A login with a real account ends the registration mode; a guest login leaves it as it is.
    registerMode_ = false;
    focusField();
  }
  canvas.waitCheckTime = Clock::currentTimeMillis() + ANSWER_MILLIS;
}

// Stores the choice and then the login that was sent. Without remembering, the emptied pair
// overwrites both records, so an earlier login disappears as well.
void LoginScreen::saveRememberedLogin() {
  RecordStore::saveInt("check", rememberLogin_ ? REMEMBER : FORGET);
  if (!rememberLogin_) sent_ = {};
  // A guest login must not become the stored account, and with nothing sent there is nothing to
  // store. The records then keep their old values.
  if (rememberLogin_ && (shared().guestLogin || sent_.account.empty())) return;
  RecordStore::saveString("acc", sent_.account);
  RecordStore::saveSecret("pass", sent_.password);
}

// Takes over what sendRegistration() kept and empties it, so that a second call changes nothing.
void LoginScreen::saveRegisteredAccount() {
  if (registered_.account.empty()) return;
  RecordStore::saveString("acc", registered_.account);
  RecordStore::saveSecret("pass", registered_.password);
  registered_ = {};
}

void LoginScreen::enterRegisterMode() {
  GameCanvas::getInstance().endDlg();
  registerMode_ = true;
  focusIndex_ = 0;
  focusField();
}

void LoginScreen::cancelRegister() {
  // A guest goes back to playing: the login is sent again instead of showing an empty form.
  if (shared().guestLogin) return loginWithSavedAccount();
  registerMode_ = false;
  focusIndex_ = 0;
  focusField();
}

void LoginScreen::switchAccount() {
  GameCanvas& canvas = GameCanvas::getInstance();
  canvas.waitCheckTime = Clock::currentTimeMillis() + ANSWER_MILLIS;
  // Gives the menu its full number of attempts to connect again.
  LoginMenuScreen::shared().retryTicks = 0;
  // A guest is asked first, since leaving may cost the account. The action looks the form up when
  // the answer comes, because this one may have been replaced by then.
  if (shared().guestLogin) {
    return canvas.startYesNoDlg(TextTable::getInstance().loseQuickAccount,
                                [] { GameCanvas::getInstance().getLoginScreen().giveUpQuickAccount(); });
  }
  canvas.resetToLoginPending = false;
  canvas.doResetToLoginScr(*this);
}

// Runs after the player agreed to leave the guest account. The connection is closed and the
// records are emptied before the form opens again.
void LoginScreen::giveUpQuickAccount() {
  GameCanvas& canvas = GameCanvas::getInstance();
  Session::getInstance().close();
  RecordStore::saveString("acc", "");
  RecordStore::saveSecret("pass", "");
  shared().guestLogin = false;
  // Needed besides the empty records, as refillFields() does not overwrite a field with an empty
  // text.
  clearFields();
  switchToMe();
  canvas.endDlg();
  canvas.panel->goBack();
}

// Stores the trimmed fields as the account to play with, without sending a login. An account that
// the list cannot hold is still written to the records.
void LoginScreen::acceptFields() {
  const std::string account = trim(accountField_.getText()), password = trim(passwordField_.getText());
  AccountList::getInstance().rememberAccount(account, password);
  RecordStore::saveString("acc", account);
  RecordStore::saveSecret("pass", password);
  // Returns to the mode the player came from. Showing the menu drops this form from the canvas, so
  // nothing after this may use its members.
  if (LoginMenuScreen::shared().menuMode) {
    LoginMenuScreen::showLoginMenu();
  } else {
    LoginMenuScreen::resetToDownload();
  }
}

// Checks the fields in turn and stops with a message at the first problem. If all is well, the
// player confirms the data before anything is sent.
void LoginScreen::checkRegistration() {
  GameCanvas& canvas = GameCanvas::getInstance();
  const TextTable& texts = TextTable::getInstance();
  const std::string account = accountField_.getText(), password = passwordField_.getText();
  // In region 2 digits are not taken as a phone number, so they need the form of a mail address
  // and fail without an @.
  const bool isPhone = texts.regionIndex != 2 && isWholeNumber(account);
  const bool isMail = account.find('@') != account.npos && account.find('.') != account.npos;
  if (account.empty()) return canvas.startOKDlg(texts.noEmailOrPhone);
  if (password.empty()) return canvas.startOKDlg(texts.noPassword);
  if (characterCount(account) <= 4) return canvas.startOKDlg(texts.accountNameTooShort);
  // "0912345678" passes, while "12345678" has a fitting length but begins with neither 0 nor 84.
  if (isPhone && !isPhoneNumber(account)) return canvas.startOKDlg(texts.invalidPhone);
  if (!isPhone && !isMail) return canvas.startOKDlg(texts.invalidEmail);

  const std::string& label = isPhone ? texts.accountCaption : texts.mailCaption;
  canvas.startYesNoDlg(
      texts.checkCarefully + label + ": " + account + "\n" + texts.passwordCaption + ": " + password,
      std::make_shared<Command>(texts.captionAgree, this, CONFIRM_REGISTER),
      std::make_shared<Command>(texts.captionNo, &canvas, CLOSE_DIALOG));
}

void LoginScreen::sendRegistration() {
  GameCanvas& canvas = GameCanvas::getInstance();
  canvas.connect();
  canvas.startCancelDlg(TextTable::getInstance().registering);
  // Kept until saveRegisteredAccount(), so that the records do not change while the answer is
  // open.
  registered_ = {accountField_.getText(), passwordField_.getText()};
  // The guest account of this server goes along with the new one, or an empty text when there is
  // none.
  RequestService::instance().registerAccount(registered_.account, registered_.password,
                                             RecordStore::loadString(guestAccountKey()).value_or(""),
                                             ServerProfile::guestPassword, GameApp::getInstance().version);
}

void LoginScreen::perform(int actionId, const ActionParam& param) {
  switch (actionId) {
    case OK: return acceptFields();
    case REGISTER: return checkRegistration();
    case CONFIRM_REGISTER: return sendRegistration();
    case CANCEL_REGISTER: return cancelRegister();
  }
}

// Advances the automatic login and the countdown to a new login before the fields, then asks for
// the characters once the login is complete.
void LoginScreen::update() {
  const auto keep = GameCanvas::getInstance().loginScreen;  // may be dropped on the way
  AutoLoginState::autoLoginStep();
  updateRelogin();
  // The fields rest while the panel of accounts covers them.
  if (!AccountList::getInstance().listOpen) {
    accountField_.update();
    passwordField_.update();
  }
  ChatPopup::updateAll();
  Shared& state = shared();
  const bool isWaitingForData = state.dataPending || state.mapPending || state.skillPending || state.itemPending;
  // The login may be accepted before the game's data has arrived. The characters are requested
  // when all four kinds are there, and clearing the flag first makes it a single request.
  if (state.loginAccepted && !isWaitingForData) {
    state.loginAccepted = false;
    RequestService::instance().requestSelectChar();
  }
  LoginBackground::scroll();
  // Repeated on every update because the mode and the open list can change in between.
  chooseSoftKeys();
}

// Counts down to a new login, showing the wait all the while. relogSeconds at 3 takes three ticks
// at least a second apart, and the login goes out when it reaches 0. A value of 0 or less means
// that no countdown runs.
void LoginScreen::updateRelogin() {
  Shared& state = shared();
  if (state.relogSeconds <= 0) return;
  GameCanvas::getInstance().startWait();
  const int64_t now = Clock::currentTimeMillis();
  if (now - state.relogTickAt < 1000) return;
  state.relogTickAt = now;
  if (--state.relogSeconds == 0) loginWithSavedAccount();
}

void LoginScreen::chooseSoftKeys() {
  center = registerMode_ ? registerCommand_ : okCommand_;
  left = registerMode_ ? cancelRegisterCommand_ : AccountList::getInstance().openListCommand;
  // With the list open, neither command may react under the panel.
  if (AccountList::getInstance().listOpen) center = left = nullptr;
}

// A guest has no account to type, except when registering one.
bool LoginScreen::canEdit() const { return registerMode_ || !shared().guestLogin; }

// Index 0 is the account and 1 the password, so at most one field has the focus.
void LoginScreen::focusField() {
  accountField_.setFocus(focusIndex_ == 0);
  passwordField_.setFocus(focusIndex_ == 1);
}

void LoginScreen::moveFocus(int step) {
  // Clears the press first, so that Screen::updateKey() does not act on it a second time.
  GameCanvas::getInstance().clearKeyPressed();
  // Adding 2 keeps a step back from going below zero: (0 - 1 + 2) % 2 is 1. With two fields either
  // direction leads to the other one.
  focusIndex_ = (focusIndex_ + step + 2) % 2;
  if (canEdit()) focusField();
}

// Moves the focus by key, then passes the input to the panel or to the base screen. Nothing is
// handled while inputLocked is set.
void LoginScreen::updateKey() {
  GameCanvas& canvas = GameCanvas::getInstance();
  const auto keep = canvas.loginScreen;  // a command may drop this form
  if (shared().inputLocked) return;
  if (canvas.keyPressed[KeyCodes::UP]) {
    moveFocus(-1);
  } else if (canvas.keyPressed[KeyCodes::DOWN] || canvas.keyPressed[KeyCodes::TAB]) {
    moveFocus(1);
  }
  // A field can also get the focus in other ways, such as a tap, so the index follows the fields
  // before it is used again.
  if (accountField_.isFocused) focusIndex_ = 0;
  if (passwordField_.isFocused) focusIndex_ = 1;
  if (AccountList::getInstance().listOpen) {
    updateAccountPanel();
  } else {
    Screen::updateKey();
  }
  // Presses left over must not reach the next update or a screen that an action has opened.
  canvas.clearKeyPressed();
}

void LoginScreen::updateAccountPanel() {
  const AccountList& accounts = AccountList::getInstance();
  std::vector<CommandPtr> commands = accounts.loginCommands;  // copies: the action changes the lists
  commands.insert(commands.end(), accounts.deleteCommands.begin(), accounts.deleteCommands.end());
  commands.push_back(accounts.closeListCommand);
  // The first command under the pointer is performed and ends the search. The positions tested are
  // those set by paintAccountPanel().
  for (const CommandPtr& command : commands) {
    if (command->isPointerOn()) return command->perform();
  }
}

// Typed keys go to the field with the focus and are dropped when there is none.
void LoginScreen::keyPress(int gameKey) {
  if (accountField_.isFocused) {
    accountField_.keyPressed(gameKey);
  } else if (passwordField_.isFocused) {
    passwordField_.keyPressed(gameKey);
  }
}

void LoginScreen::paint(Canvas& g) {
  GameCanvas& canvas = GameCanvas::getInstance();
  canvas.paintBackground(g);
  canvas.resetTranslate(g);
  const TextFont &font = TextFont::smallWhite(), &outline = TextFont::smallGray();
  font.drawStringOutlined(g, ServerList::getInstance().webAddress, canvas.width - 2, 2, TextFont::RIGHT, outline);
  font.drawStringOutlined(g, "v" + GameApp::getInstance().version, canvas.width - 2, 17, TextFont::RIGHT, outline);
  // Talk on the screen hides the form and also the soft keys, since the base screen is not painted
  // either.
  if (ChatPopup::shared().currentServerText || ChatPopup::shared().currentTalk) return;
  if (!canvas.currentDialog) {
    if (AccountList::getInstance().listOpen) {
      paintAccountPanel(g);
    } else {
      paintFields(g);
    }
  }
  Screen::paint(g);
}

void LoginScreen::paintFields(Canvas& g) {
  const GameCanvas& canvas = GameCanvas::getInstance();
  const TextTable& texts = TextTable::getInstance();
  // The frame is 20 wider than the fields made in the constructor, 160 for 140 and 180 for 160,
  // which leaves 10 on each side. Both sizes must change together.
  const int frameWidth = canvas.width < 200 ? 160 : 180;
  const int frameX = canvas.halfWidth - frameWidth / 2, frameY = canvas.halfHeight - 30;
  const int lift = Canvas::shared().keyboardOffsetY;
  FramePainter::paintTiledFrame(g, frameX, frameY - 10, frameWidth, 105);
  if (canvas.height > 160) {
    // The logo moves up with the keyboard offset, and on screens lower than 221 it sits 5 further
    // down.
    ModImages::getInstance().paintLogo(g, canvas.halfWidth, frameY - 42 - lift + (canvas.height < 221 ? 5 : 0));
  }
  // The fields get their places while painting, so a change of the screen size takes effect with
  // the next frame.
  accountField_.x = passwordField_.x = frameX + 10;
  accountField_.y = frameY + 20;
  passwordField_.y = frameY + 55;
  accountField_.paint(g);
  passwordField_.paint(g);
  // Only narrow screens get the short captions beside the fields and the server's name below.
  if (canvas.width > 175) return;
  const TextFont& font = TextFont::smallWhite();
  font.drawString(g, texts.accountShort + ":", accountField_.x - 35, accountField_.y + 7);
  font.drawString(g, texts.passwordShort + ":", passwordField_.x - 35, passwordField_.y + 7);
  font.drawString(g, texts.serverCaption + ":" + shared().serverName, canvas.halfWidth, passwordField_.y + 32,
                  TextFont::CENTER);
}

void LoginScreen::paintAccountPanel(Canvas& g) {
  const GameCanvas& canvas = GameCanvas::getInstance();
  const AccountList& accounts = AccountList::getInstance();
  const int width = canvas.width < 200 ? 160 : 260, height = 180;
  const int x = (canvas.width - width) / 2, y = (canvas.height - height) / 2;
  FramePainter::paintTiledFrame(g, x, y, width, height);
  if (canvas.height > 160) {
    ModImages::getInstance().paintLogo(g, canvas.halfWidth, y - Canvas::shared().keyboardOffsetY - 20);
  }
  const auto place = [&](Command& command, int left, int top) {
    command.x = left;
    command.y = top;
    command.paint(g);
  };
  // Uses one index for the accounts and both command lists, which AccountList::buildCommands()
  // keeps equally long. Rows are 30 apart, so the fifth begins at y + 140, inside the height of
  // 180.
  for (size_t i = 0; i < accounts.accounts.size(); i++) {
    const int rowY = y + 20 + 30 * static_cast<int>(i);
    place(*accounts.loginCommands[i], x + 20, rowY);
    place(*accounts.deleteCommands[i], x + 190, rowY);
  }
  // The button to close stands 10 below the frame, not inside it.
  place(*accounts.closeListCommand, (canvas.width - 76) / 2, y + 190);
}
