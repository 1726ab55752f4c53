/*
 * Runs the form on which an account is typed, registered or picked, and sends the login to the
 * server. Typed and picked accounts go into SavedAccount, and logIn() takes SavedAccount::next(),
 * so the text of the fields is not itself what logs in. SentAccount notes an account before its
 * request goes out; saveRememberedLogin() or saveRegisteredAccount() stores it once the server has
 * accepted. What must outlive the form lies in Shared, because the login menu may drop the form.
 * Callbacks of dialogs and of the connection therefore fetch instance() again instead of keeping a
 * pointer.
 */
#include "login/login_screen.h"

#include <algorithm>
#include <charconv>
#include <cstdint>
#include <utility>

#include "base/clock.h"
#include "base/record_store.h"
#include "engine/utf8.h"
#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "login/account_list.h"
#include "login/auto_login_state.h"
#include "login/connection_watch.h"
#include "login/login_background.h"
#include "login/login_frame.h"
#include "login/login_menu_screen.h"
#include "login/mod_images.h"
#include "login/saved_account.h"
#include "login/sent_account.h"
#include "login/server_list.h"
#include "net/newcomer.h"
#include "net/requests/request_service.h"
#include "net/session/server_profile.h"
#include "net/session/session.h"
#include "sound/sound_cues.h"
#include "sound/sound_func.h"
#include "texts/mod_texts.h"
#include "texts/text_table.h"
#include "ui/command.h"
#include "ui/game_canvas.h"
#include "world/map/scenery.h"
#include "world/talk/npc_talk.h"
#include "world/talk/server_text.h"

namespace {

constexpr int REMEMBER = 1, FORGET = 2;  // in the record "check"

// With or without a sign. Digits that make no int count as text.
bool isWholeNumber(const std::string& text) {
  const std::string number = trim(text);
  // from_chars takes a minus but no plus, so a plus is skipped by hand. "+-5" keeps its plus and
  // fails, as it would otherwise pass as -5.
  const bool hasPlus = number.starts_with('+') && !number.starts_with("+-");
  int64_t value = 0;
  const auto [end, error] = std::from_chars(number.data() + hasPlus, number.data() + number.size(), value);
  // The whole text must be used up: "12a" stops at the "a" and is text. A lone "+" leaves an empty
  // range, which is an error too.
  return error == std::errc() && end == number.data() + number.size();
}

// Tests length and prefix alone, since checkRegistration() calls it after isWholeNumber() has
// accepted the text. "0912345678" passes with 10 characters; "12345678" fails on its prefix.
bool isPhoneNumber(const std::string& text) {
  return text.size() >= 8 && text.size() <= 12 && (text.starts_with("0") || text.starts_with("84"));
}

// The 180 wide frame leaves 10 on both sides of the 160 wide fields that placeAll() puts in it.
LoginFrame fieldsFrame() {
  const GameCanvas& canvas = GameCanvas::instance();
  return {canvas.halfWidth - 90, canvas.halfHeight - 40, 180, 105};
}

LoginFrame accountsFrame() { return LoginFrame::centred(260, 180); }

}  // namespace

LoginScreen& LoginScreen::instance() { return madeOnFirstUse(shared().screen); }

LoginScreen::LoginScreen() {
  const TextTable& texts = TextTable::instance();
  GameCanvas::instance().hideKeyboard();
  for (InputField* field : {&accountField_, &passwordField_}) {
    field->width = 160;
    field->height = Screen::shared().cmdBarHeight + 2;
  }
  accountField_.placeholder = texts.accountCaption;
  passwordField_.placeholder = texts.passwordCaption;
  accountField_.setMode(InputField::INPUT_CODE);
  passwordField_.setMode(InputField::INPUT_PASSWORD);
  // Any stored value but FORGET counts as remembering.
  rememberLogin_ = RecordStore::loadInt("check") != FORGET;
  fillFields();

  okCommand_ = std::make_shared<Command>(texts.captionOk, [this] { acceptFields(); });
  registerCommand_ = std::make_shared<Command>(texts.registerCaption, [this] { checkRegistration(); });
  cancelRegisterCommand_ = std::make_shared<Command>(texts.captionCancel, [this] { cancelRegister(); });
  openAccountsCommand_ = std::make_shared<Command>(ModTexts::ACCOUNT_LIST, [this] { showAccounts(true); });
  closeAccountsCommand_ = std::make_shared<Command>(texts.captionClose, [this] { showAccounts(false); });
  // The commands must exist by now: placeAll() writes their positions through the pointers, and
  // chooseSoftKeys() copies those pointers.
  placeAll();
  chooseSoftKeys();
  AccountList::instance().loadAccounts();
}

void LoginScreen::placeAll() {
  const GameCanvas& canvas = GameCanvas::instance();
  const LoginFrame fields = fieldsFrame(), accounts = accountsFrame();
  accountField_.x = passwordField_.x = fields.x + 10;
  accountField_.y = fields.y + 30;
  passwordField_.y = fields.y + 65;
  closeAccountsCommand_->x = (canvas.width - 76) / 2;
  // Normally 10 below the 180 high frame. On a low canvas the button moves up into it, which
  // buildAccountButtons() detects from this y, so this has to be set before the list is built.
  closeAccountsCommand_->y = std::min(accounts.y + 190, canvas.height - 30);
  const auto place = [&](const CommandPtr& command, int dx) {
    command->x = canvas.halfWidth + dx;
    command->y = canvas.halfHeight + 80;
  };
  // OK and register share one place, as do cancel and the account list: chooseSoftKeys() shows one
  // of each pair, depending on register mode.
  place(cancelRegisterCommand_, 3);
  place(okCommand_, -84);
  place(registerCommand_, -84);
  place(openAccountsCommand_, 3);
}

void LoginScreen::switchToMe() {
  SoundFunc& player = SoundFunc::instance();
  if (!Client::current().isSecond() && player.isShown()) player.stopTrack();
  SoundCues::instance().stopAllSounds();
  accountField_.setFocus(false);
  passwordField_.setFocus(false);
  showAccounts(false);
  LoginBackground::load();
  Screen::switchToMe();
  AutoLoginState::arm();
}

// An empty saved name or password leaves the text already in its field, so emptying the form takes
// a clear() on the fields.
void LoginScreen::fillFields() {
  const Account account = SavedAccount::load();
  if (!account.username.empty()) accountField_.setText(account.username);
  if (!account.password.empty()) passwordField_.setText(account.password);
}

// The work is handed to ConnectionWatch and captures nothing; the form is fetched when the work
// runs. With no account to log in with, the server is asked for a quick-play one.
void LoginScreen::play() {
  ConnectionWatch::instance().visit([] {
    LoginScreen& form = instance();
    if (!isCurrent()) form.switchToMe();
    SavedAccount::next().username.empty() ? form.askForQuickAccount() : form.logIn();
  });
}

// Unlike play(), this does not go through ConnectionWatch::visit(). It gives up when the session
// is idle or SentAccount forbids another try.
void LoginScreen::loginByItself() {
  if (Session::instance().state() == SessionState::Idle || !SentAccount::mayGoAgain()) return;
  logIn();
}

void LoginScreen::logIn() {
  const Account account = SavedAccount::next();
  // A guest is recognised by the difference between the two sources: next() offers a name while
  // name() is empty. This is set before the early returns, so a missing account also resets the
  // flag to false.
  shared().guestLogin = !account.username.empty() && SavedAccount::name().empty();
  if (account.username.empty()) return;
  // With a name but no password nothing is sent; unless the player is a guest, the password field
  // gets the focus instead.
  focusIndex_ = account.password.empty() ? 1 : 0;
  if (!shared().guestLogin) {
    registerMode_ = false;
    focusField();
  }
  if (account.password.empty()) return;

  SentAccount::note(account);
  RequestService::instance().login(account.username, account.password, ServerProfile::VERSION,
                                   shared().guestLogin ? 1 : 0);
  ConnectionWatch::instance().awaitAnswer();
}

void LoginScreen::askForQuickAccount() {
  // An empty account replaces the one noted before, so a former login is not taken for this
  // request.
  SentAccount::note({});
  RequestService::instance().requestGuestAccount("");
  ConnectionWatch::instance().awaitAnswer();
}

// There are three outcomes. Without remembering, an empty account overwrites the saved one. A
// guest, or a login with no noted name, changes just the "check" record. Otherwise the noted
// account is saved and put into the list.
void LoginScreen::saveRememberedLogin() {
  RecordStore::saveInt("check", rememberLogin_ ? REMEMBER : FORGET);
  const Account sent = rememberLogin_ ? SentAccount::instance().account : Account();
  if (rememberLogin_ && (shared().guestLogin || sent.username.empty())) return;
  SavedAccount::save(sent);
  AccountList::instance().rememberAccount(sent);
}

bool LoginScreen::saveRegisteredAccount() {
  // Taking the account out also empties it, so a second answer from the server finds no name and
  // returns false.
  const Account made = std::exchange(shared().registered, {});
  if (made.username.empty()) return false;
  AccountList::instance().rememberAccount(made);
  SavedAccount::save(made);
  return true;
}

void LoginScreen::enterRegisterMode() {
  GameCanvas::instance().endDlg();
  registerMode_ = true;
  focusIndex_ = 0;
  focusField();
}

void LoginScreen::cancelRegister() {
  // For a guest, cancelling leads to play() instead of back to the login fields.
  if (shared().guestLogin) return play();
  registerMode_ = false;
  focusIndex_ = 0;
  focusField();
}

// A guest must confirm first, because leaving erases the quick-play account; other players are
// logged out at once. Automatic login ends before the logout, so it is no longer armed when the
// connection changes.
void LoginScreen::switchAccount() {
  GameCanvas& canvas = GameCanvas::instance();
  if (shared().guestLogin) {
    return canvas.startYesNoDlg(TextTable::instance().loseQuickAccount,
                                [] { LoginScreen::instance().giveUpQuickAccount(); });
  }
  AutoLoginState::end();
  ConnectionWatch::instance().logOut(*this);
}

void LoginScreen::giveUpQuickAccount() {
  AutoLoginState::end();
  SavedAccount::clear();
  shared().guestLogin = false;
  // The fields are emptied here because fillFields() ignores the empty account that is now saved.
  accountField_.clear();
  passwordField_.clear();
  ConnectionWatch::instance().logOut(*this);
  GameCanvas::instance().endDlg();
}

// OK does not log in: it stores the account and returns to the menu, where play() uses it. Showing
// the menu may drop this form, so afterwards just the local result is read, no member.
void LoginScreen::acceptFields() {
  const Account account = {trim(accountField_.getText()), trim(passwordField_.getText())};
  const bool isStored = SavedAccount::save(account);
  LoginMenuScreen::showLoginMenu();
  if (!isStored) SavedAccount::tellNothingSaved();
}

void LoginScreen::checkRegistration() {
  GameCanvas& canvas = GameCanvas::instance();
  const TextTable& texts = TextTable::instance();
  const std::string account = trim(accountField_.getText()), password = trim(passwordField_.getText());
  // In region 2 digits are not taken as a phone number, so "0912345678" goes on to the mail test
  // and is refused there for want of an "@".
  const bool isPhone = texts.regionIndex != 2 && isWholeNumber(account);
  const bool isMail = account.find('@') != account.npos && account.find('.') != account.npos;
  if (account.empty()) return canvas.startOKDlg(texts.noEmailOrPhone);
  if (password.empty()) return canvas.startOKDlg(texts.noPassword);
  // Counts characters, not bytes, so a letter stored in several bytes of UTF-8 counts once.
  if (characterCount(account) < Newcomer::SHORTEST_ACCOUNT)
    return canvas.startOKDlg(texts.accountNameTooShort);
  if (isPhone && !isPhoneNumber(account)) return canvas.startOKDlg(texts.invalidPhone);
  if (!isPhone && !isMail) return canvas.startOKDlg(texts.invalidEmail);

  const std::string& label = isPhone ? texts.accountCaption : texts.mailCaption;
  // The command holds a copy of the checked account, so what is sent is exactly what the dialog
  // showed, even if the fields change meanwhile.
  canvas.startYesNoDlg(
      texts.checkCarefully + label + ": " + account + "\n" + texts.passwordCaption + ": " + password,
      std::make_shared<Command>(
          texts.captionAgree,
          [typed = Account{account, password}] { LoginScreen::instance().sendRegistration(typed); }),
      std::make_shared<Command>(texts.captionNo, [] { GameCanvas::instance().endDlg(); }));
}

// The account is captured by value because the work may outlast the caller's reference. It is put
// into Shared before the request, since saveRegisteredAccount() reads it when the answer comes.
void LoginScreen::sendRegistration(const Account& account) {
  ConnectionWatch::instance().visit([account] {
    GameCanvas::instance().startCancelDlg(TextTable::instance().registering);
    shared().registered = account;
    SentAccount::note(account);
    RequestService::instance().registerAccount(account.username, account.password, SavedAccount::guest());
  });
}

void LoginScreen::update() {
  const auto keep = shared().screen;  // the automatic login may replace this form
  AutoLoginState::autoLoginStep();
  updateRelogin();
  if (!accountsShown_) {
    accountField_.update();
    passwordField_.update();
  }
  LoginBackground::scroll();
  chooseSoftKeys();
}

// Takes off at most one second per call and does not catch up: after a pause of 5 seconds, 3
// becomes 2. The login starts on the step from 1 to 0, and 0 then keeps the countdown off.
void LoginScreen::updateRelogin() {
  Shared& state = shared();
  if (state.relogSeconds <= 0) return;
  ConnectionWatch::instance().startWait();
  const int64_t now = Clock::currentTimeMillis();
  if (now - state.relogTickAt < 1000) return;
  state.relogTickAt = now;
  if (--state.relogSeconds == 0) instance().loginByItself();
}

void LoginScreen::chooseSoftKeys() {
  center = registerMode_ ? registerCommand_ : okCommand_;
  left = registerMode_ ? cancelRegisterCommand_ : openAccountsCommand_;
  // With the list open there are no soft keys, as updateAccountPanel() handles the taps.
  if (accountsShown_) center = left = nullptr;
}

void LoginScreen::focusField() {
  accountField_.setFocus(focusIndex_ == 0);
  passwordField_.setFocus(focusIndex_ == 1);
}

void LoginScreen::moveFocus(int step) {
  GameCanvas::instance().clearKeyPressed();
  // Adding 2 keeps the sum from going negative: from 0 a step of -1 gives (0 - 1 + 2) % 2 = 1.
  focusIndex_ = (focusIndex_ + step + 2) % 2;
  focusField();
}

void LoginScreen::updateKey() {
  GameCanvas& canvas = GameCanvas::instance();
  const auto keep = shared().screen;  // a command may replace this form
  if (canvas.keyPressed[KeyCodes::UP]) {
    moveFocus(-1);
  } else if (canvas.keyPressed[KeyCodes::DOWN] || canvas.keyPressed[KeyCodes::TAB]) {
    moveFocus(1);
  }
  // A field may have got the focus by a tap; the index follows it, so the next key moves on from
  // there.
  if (accountField_.isFocused) focusIndex_ = 0;
  if (passwordField_.isFocused) focusIndex_ = 1;
  if (accountsShown_) {
    updateAccountPanel();
  } else {
    Screen::updateKey();
  }
  canvas.clearKeyPressed();
}

void LoginScreen::showAccounts(bool on) {
  // Rebuilt on each opening, so accounts added or removed since then are shown correctly.
  if (on) buildAccountButtons();
  accountsShown_ = on;
}

void LoginScreen::buildAccountButtons() {
  accountButtons_.clear();
  const LoginFrame frame = accountsFrame();
  // With frame.y 10 and a canvas 200 high, the close button is at min(200, 170) = 170, below the
  // limit of 180. Rows then start at 14 and are 29 apart, instead of starting at 30 and being 30
  // apart.
  const bool isLow = closeAccountsCommand_->y < frame.y + 170;  // the button lies in the frame
  const int step = isLow ? 29 : 30;
  int y = frame.y + (isLow ? 4 : 20);
  const auto add = [&](const std::string& caption, int x, Command::Action action) -> Command& {
    accountButtons_.push_back(std::make_shared<Command>(caption, std::move(action), frame.x + x, y));
    // The reference stays valid when the vector grows, because the command itself lies on the
    // heap.
    return *accountButtons_.back();
  };
  for (const Account& account : AccountList::instance().accounts) {
    Command& use = add(account.username, 20, [this, account] { useAccount(account); });
    use.setWide();
    // Shortened after setWide(), since the room for the text depends on the button's width.
    use.caption = TextFont::mediumBrown().shorten(use.caption, use.width - 12);
    add("Xoá", 190, [this, account] { deleteAccount(account); }).setSmall();
    y += step;
  }
}

void LoginScreen::useAccount(const Account& account) {
  // Saved first, because fillFields() reads the account back from SavedAccount. Picking an account
  // does not log in.
  SavedAccount::save(account);
  fillFields();
  showAccounts(false);
}

void LoginScreen::deleteAccount(const Account& account) {
  GameCanvas::instance().askToDelete(account.username, [account] {
    AccountList::instance().removeAccount(account);
    instance().buildAccountButtons();
  });
}

void LoginScreen::updateAccountPanel() {
  std::vector<CommandPtr> buttons = accountButtons_;  // a copy: the action changes the list
  buttons.push_back(closeAccountsCommand_);
  for (const CommandPtr& button : buttons) {
    // Stops at the first button tapped, so one pass runs one action; the close button is asked
    // last.
    if (button->takeTap()) return button->perform();
  }
}

void LoginScreen::paint(Canvas& g) {
  GameCanvas& canvas = GameCanvas::instance();
  Scenery::instance().paintBackground(g);
  canvas.resetTranslate(g);
  const TextFont& font = TextFont::smallWhite();
  font.drawStringOutlined(g, ServerList::instance().webAddress, canvas.width - 2, 2, TextFont::RIGHT);
  font.drawStringOutlined(g, "v" + ServerProfile::VERSION, canvas.width - 2, 17, TextFont::RIGHT);
  // While a text of the server or a talk is open, neither the form nor the soft keys are drawn. A
  // dialog hides just the form.
  if (ServerText::instance().isOpen() || NpcTalk::instance().isOpen()) return;
  if (!canvas.currentDialog) {
    if (accountsShown_) {
      paintAccountPanel(g);
    } else {
      paintFields(g);
    }
  }
  Screen::paint(g);
}

void LoginScreen::paintFields(Canvas& g) {
  const LoginFrame frame = fieldsFrame();
  frame.paint(g);
  const int lift = Canvas::shared().keyboardOffsetY;
  ModImages::instance().paintLogo(g, GameCanvas::instance().halfWidth, frame.y - 32 - lift);
  accountField_.paint(g);
  passwordField_.paint(g);
}

void LoginScreen::paintAccountPanel(Canvas& g) {
  constexpr int roomForLogo = 50;
  const LoginFrame frame = accountsFrame();
  frame.paint(g);
  // The logo's centre lies 20 above the frame, so it is left out when there is too little room
  // there.
  if (frame.y >= roomForLogo) {
    ModImages::instance().paintLogo(g, GameCanvas::instance().halfWidth, frame.y - 20);
  }
  for (const CommandPtr& button : accountButtons_) button->paint(g);
  closeAccountsCommand_->paint(g);
}
