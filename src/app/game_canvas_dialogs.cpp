/*
 * Opens and closes the dialogs of a client. The message functions share one MessageDialog: each
 * fills it anew with a text and up to three commands, then makes it the current dialog, so a new
 * message takes the place of the one before. Closing empties it again and hides the notice box. An
 * answer reaches the game through the action inside the pressed command.
 */
#include "app/game_app.h"
#include "app/game_canvas.h"
#include "base/clock.h"
#include "texts/text_table.h"
#include "ui/login/login_menu_screen.h"
#include "ui/widgets/command.h"
#include "ui/widgets/input_dialog.h"
#include "ui/widgets/message_dialog.h"
#include "ui/widgets/notice_box.h"
#include "ui/widgets/npc_talk.h"
#include "ui/widgets/server_text.h"
#include "world/char/char.h"
#include "world/world_screen.h"

namespace {

// endDlg puts the shared input field back to this length, so that a shorter limit set for one
// question does not hold for the next.
constexpr int defaultInputLength = 500;

CommandPtr closingCommand(const std::string& caption, Command::Action action = nullptr) {
  // This default goes through closeMessage and not endDlg, so the cancel button of a waiting
  // dialog also stops the login menu's attempts to connect.
  if (!action) action = [] { GameCanvas::getInstance().closeMessage(); };
  return std::make_shared<Command>(caption, std::move(action));
}

}  // namespace

void GameCanvas::showMessage(const std::string& text, CommandPtr left, CommandPtr center, CommandPtr right) {
  // The keyboard goes first, and with it the lift of the picture that belonged to a text field.
  hideKeyboard();
  msgDlg->setInfo(text, std::move(left), std::move(center), std::move(right));
  currentDialog = msgDlg.get();
}

void GameCanvas::startOKDlg(const std::string& text, Command::Action ok) {
  showMessage(text, nullptr, closingCommand(TextTable::getInstance().captionOk, std::move(ok)), nullptr);
}

void GameCanvas::startOKDlgImage(const std::string& text, const ImagePtr& image) {
  hideKeyboard();
  msgDlg->setInfoWithImage(text, nullptr, closingCommand(TextTable::getInstance().captionOk), nullptr, image);
  currentDialog = msgDlg.get();
}

void GameCanvas::startCancelDlg(const std::string& text) {
  showMessage(text, nullptr, closingCommand(TextTable::getInstance().captionCancel), nullptr);
  // This flag makes the message a wait for isWaitShown, and so one that endWait may close. It is
  // set once the text and command are in place.
  msgDlg->spinner = true;
}

void GameCanvas::startYesNoDlg(const std::string& question, Command::Action yes, Command::Action no) {
  const TextTable& texts = TextTable::getInstance();
  // Left and right are used and the middle stays empty. A missing no action becomes the closing
  // default.
  showMessage(question, closingCommand(texts.captionYes, std::move(yes)), nullptr,
              closingCommand(texts.captionNo, std::move(no)));
}

void GameCanvas::startYesNoDlg(const std::string& text, CommandPtr left, CommandPtr right) {
  showMessage(text, std::move(left), nullptr, std::move(right));
}

void GameCanvas::endDlg() {
  inputDlg->textField.maxLength = defaultInputLength;
  currentDialog = nullptr;
  NoticeBox::hide();
  msgDlg->clear();
}

void GameCanvas::endWait() {
  NoticeBox::hide();
  // A message without the wheel, or an input dialog, stays open for the player. The notice box
  // above is hidden in either case.
  if (isWaitShown()) endDlg();
}

void GameCanvas::onBackKey() {
  // In the world, or while one of these two texts is open, the key asks nothing.
  if (WorldScreen::isCurrent() || NpcTalk::instance().isOpen() || ServerText::instance().isOpen()) return;
  startYesNoDlg(TextTable::getInstance().confirmExitGame, [] { GameApp::getInstance().exitClient(); });
}

void GameCanvas::closeMessage() {
  NoticeBox::hide();
  msgDlg->clear();
  currentDialog = nullptr;
  LoginMenuScreen::endAttempts();
}
