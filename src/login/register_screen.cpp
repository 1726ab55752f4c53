/*
 * Shows a form of three fields for a new account and sends it to the server. The constructor fixes
 * the layout, switchToMe() empties the fields, and send() checks them and passes the request
 * through ConnectionWatch. The account is also left in LoginScreen's shared state, from which
 * LoginScreen::saveRegisteredAccount() stores it once the server has made it. Focus is held both
 * in focusIndex_ and in the fields, and updateKey() brings the two together.
 */
#include "login/register_screen.h"

#include "engine/utf8.h"
#include "graphics/canvas.h"
#include "login/connection_watch.h"
#include "login/login_background.h"
#include "login/login_frame.h"
#include "login/login_menu_screen.h"
#include "login/login_screen.h"
#include "login/mod_images.h"
#include "login/sent_account.h"
#include "net/requests/request_service.h"
#include "net/session/server_profile.h"
#include "net/session/session.h"
#include "sound/sound_cues.h"
#include "texts/text_table.h"
#include "ui/command.h"
#include "ui/game_canvas.h"
#include "world/map/scenery.h"
#include "world/talk/npc_talk.h"
#include "world/talk/server_text.h"

namespace {
constexpr int FIELDS = 3, FIELD_WIDTH = 220;

int fieldHeight() { return Screen::shared().cmdBarHeight + 2; }

// The extra 20 in width leaves 10 on both sides of a field.
LoginFrame fieldsFrame() { return LoginFrame::centred(FIELD_WIDTH + 20, FIELDS * fieldHeight() + 50); }
}  // namespace

RegisterScreen& RegisterScreen::instance() { return madeOnFirstUse(held()); }

RegisterScreen::RegisterScreen() {
  const GameCanvas& canvas = GameCanvas::instance();
  const TextTable& texts = TextTable::instance();
  // In the order of fieldAt(), so that each caption meets its field.
  const std::string* names[] = {&texts.accountNameCaption, &texts.passwordCaption, &texts.referralCode};
  for (int i = 0; i < FIELDS; i++) {
    InputField& field = *fieldAt(i);
    field.width = FIELD_WIDTH;
    field.height = fieldHeight();
    field.placeholder = *names[i];
    field.x = fieldsFrame().x + 10;
    field.y = fieldsFrame().y + 15 + 30 * i;
    field.setMode(InputField::INPUT_CODE);
  }
  // After the loop, which has set the plain mode for this field too.
  passwordField_.setMode(InputField::INPUT_PASSWORD);
  focusField(0);

  const LoginFrame frame = fieldsFrame();
  // On a narrow canvas, or with less than 70 left below the frame, both buttons stand in one row
  // 25 above the bottom edge. Otherwise they are stacked at 70 and 40 above it: on a canvas 320
  // high with the frame ending at 240, at 250 and 280.
  const bool isBesideEachOther = canvas.width <= 249 || frame.y + frame.height > canvas.height - 70;
  const auto command = [&](const std::string& caption, Command::Action action, int besideX, int fromBottom) {
    return std::make_shared<Command>(caption, std::move(action),
                                     canvas.halfWidth + (isBesideEachOther ? besideX : -40),
                                     canvas.height - (isBesideEachOther ? 25 : fromBottom));
  };
  center = command(
      texts.captionOk, [this] { send(); }, -80, 70);
  left = command(texts.captionExit, LoginMenuScreen::showLoginMenu, 10, 40);
}

// Sets the order in which the keys walk through the fields. An index outside 0 to 2 gives null.
InputField* RegisterScreen::fieldAt(int index) {
  InputField* fields[] = {&accountNameField_, &passwordField_, &referralField_};
  return index >= 0 && index < FIELDS ? fields[index] : nullptr;
}

// An index of -1 matches no field and so takes the focus from all of them.
void RegisterScreen::focusField(int index) {
  focusIndex_ = index;
  for (int i = 0; i < FIELDS; i++) fieldAt(i)->setFocus(i == index);
}

void RegisterScreen::switchToMe() {
  SoundCues::instance().stopAllSounds();
  focusField(-1);
  // The form is kept between uses, so the old entries, the password among them, are cleared here.
  for (int i = 0; i < FIELDS; i++) fieldAt(i)->clear();
  LoginBackground::load();
  Screen::switchToMe();
}

void RegisterScreen::update() {
  for (int i = 0; i < FIELDS; i++) fieldAt(i)->update();
  LoginBackground::scroll();
}

void RegisterScreen::updateKey() {
  GameCanvas& canvas = GameCanvas::instance();
  for (int i = 0; i < FIELDS; i++) {
    if (fieldAt(i)->isFocused) focusIndex_ = i;  // by the pointer
  }
  if (canvas.keyPressed[KeyCodes::UP]) {
    // Both "none" (-1) and the top field lead up to the last one. Down from -1 gives 0, and from 2
    // it wraps to 0.
    focusField(focusIndex_ <= 0 ? FIELDS - 1 : focusIndex_ - 1);
  } else if (canvas.keyPressed[KeyCodes::DOWN] || canvas.keyPressed[KeyCodes::TAB]) {
    focusField((focusIndex_ + 1) % FIELDS);
  }
  Screen::updateKey();
  canvas.clearKeyPressed();
}

void RegisterScreen::send() {
  GameCanvas& canvas = GameCanvas::instance();
  const TextTable& texts = TextTable::instance();
  const Account account = {trim(accountNameField_.getText()), trim(passwordField_.getText())};
  // The referral code may stay empty; it is sent as "-1" then.
  if (account.username.empty() || account.password.empty()) return canvas.startOKDlg(texts.fillInAll);
  const std::string referral = referralField_.getText();
  // Copies are captured, as the work may run after this method has returned.
  ConnectionWatch::instance().visit([account, referral] {
    const std::string& partner = ServerProfile::PARTNER_TEXT;
    LoginScreen::shared().registered = account;
    SentAccount::note(account);
    // The values are told apart by position: partner sixth, then referral, name and password.
    RequestService::instance().sendAccountForm({"1", "1", "1", "1", "1", partner.empty() ? "1" : partner,
                                                referral.empty() ? "-1" : referral, account.username,
                                                account.password});
    ConnectionWatch::instance().awaitAnswer();
  });
}

void RegisterScreen::paint(Canvas& g) {
  GameCanvas& canvas = GameCanvas::instance();
  Scenery::instance().paintBackground(g);
  canvas.resetTranslate(g);
  if (ServerText::instance().isOpen() || NpcTalk::instance().isOpen()) return;
  // A dialog hides the fields, while the base screen is still painted.
  if (!canvas.currentDialog) paintFields(g);
  Screen::paint(g);
}

void RegisterScreen::paintFields(Canvas& g) {
  const GameCanvas& canvas = GameCanvas::instance();
  const LoginFrame frame = fieldsFrame();
  frame.paint(g);
  constexpr int roomForLogo = 50;
  if (frame.y >= roomForLogo) {
    // The logo moves up with the keyboard's offset and is left out when the frame starts less than
    // 50 from the top.
    ModImages::instance().paintLogo(g, canvas.halfWidth, frame.y - 32 - Canvas::shared().keyboardOffsetY);
  }
  for (int i = 0; i < FIELDS; i++) fieldAt(i)->paint(g);
}
