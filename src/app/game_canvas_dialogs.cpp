#include "app/client_tab.h"
#include "app/game_app.h"
#include "app/game_canvas.h"
#include "app/main.h"
#include "net/requests/request_service.h"
#include "sound/sound_func.h"
#include "texts/text_table.h"
#include "ui/login/login_menu_screen.h"
#include "ui/login/login_screen.h"
#include "ui/widgets/chat_popup.h"
#include "ui/widgets/command.h"
#include "ui/widgets/input_dialog.h"
#include "ui/widgets/menu.h"
#include "ui/widgets/message_dialog.h"
#include "ui/widgets/notice_box.h"
#include "world/char/char.h"
#include "world/npc/npc_char.h"

namespace {

enum Action {
  OPEN_URL = 8881,
  CLOSE_DIALOG = 8882,
  NPC_MENU = 88817,
  SEND_INPUT = 88818,
  SEND_CHOICE = 88819,
  NPC_SUBMENU = 88820,
  NPC_SUBMENU_ENTRY = 88821,
  NPC_MENU_2 = 88822,
  SEND_INPUT_FOR_ID = 88829,
  LOGIN_NPC_MENU = 888392,
  LOGIN_AGAIN = 888393,
  DISMISS = 888394,
  DISMISS_LAST = 888396
};

constexpr int defaultInputLength = 500;

int intOf(const ActionParam& param) {
  const int* value = paramAs<int>(param);
  return value ? *value : 0;
}

CommandPtr canvasCommand(const std::string& caption, int actionId, const ActionParam& param = {}) {
  return std::make_shared<Command>(caption, &GameCanvas::getInstance(), actionId, param);
}

CommandPtr closingCommand(const std::string& caption, Command::Action action = nullptr) {
  if (!action) action = [] { GameCanvas::getInstance().closeMessage(); };
  return std::make_shared<Command>(caption, std::move(action));
}

// The second client closes itself and leaves the first one running.
bool endsAlone() { return Client::current().isSecond(); }

}  // namespace

void GameCanvas::showMessage(const std::string& text, CommandPtr left, CommandPtr center, CommandPtr right) {
  hideKeyboard();
  msgDlg->setInfo(text, std::move(left), std::move(center), std::move(right));
  currentDialog = msgDlg.get();
}

void GameCanvas::startOKDlg(const std::string& text, Command::Action ok) {
  showMessage(text, nullptr, closingCommand(TextTable::getInstance().captionOk, std::move(ok)), nullptr);
}

void GameCanvas::askForRestart(const std::string& text) {
  startOKDlg(text, [] { getInstance().exitClient(); });
}

void GameCanvas::startOKDlgImage(const std::string& text, const ImagePtr& image) {
  hideKeyboard();
  msgDlg->setInfoWithImage(text, nullptr, closingCommand(TextTable::getInstance().captionOk), nullptr, image);
  currentDialog = msgDlg.get();
}

void GameCanvas::startCancelDlg(const std::string& text) {
  showMessage(text, nullptr, closingCommand(TextTable::getInstance().captionCancel), nullptr);
  msgDlg->spinner = true;
}

void GameCanvas::startYesNoDlg(const std::string& question, Command::Action yes, Command::Action no) {
  const TextTable& texts = TextTable::getInstance();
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

void GameCanvas::startWait() {
  hideKeyboard();
  Char::shared().globalPause = true;
}

void GameCanvas::onBackKey() {
  const ChatPopup::Shared& popups = ChatPopup::shared();
  if (isWorldCurrent() || popups.currentTalk || popups.currentServerText) return;
  startYesNoDlg(TextTable::getInstance().confirmExitGame, [] { getInstance().exitClient(); });
}

void GameCanvas::perform(int actionId, const ActionParam& param) {
  switch (actionId) {
    case OPEN_URL:
      if (const auto* url = paramAs<std::string>(param)) GameApp::getInstance().openUrl(*url);
      currentDialog = nullptr;
      break;
    case CLOSE_DIALOG:
      closeMessage();
      break;
    case NPC_MENU:
    case NPC_MENU_2:
      chooseNpcMenu(menu->selected, 0);
      break;
    case NPC_SUBMENU:
      if (const auto* texts = paramAs<std::vector<std::string>>(param)) openNpcSubmenu(*texts);
      break;
    case NPC_SUBMENU_ENTRY:
      chooseNpcMenu(intOf(param), menu->selected);
      break;
    case LOGIN_NPC_MENU: {
      constexpr int loginNpc = 4;
      RequestService::instance().menu(loginNpc, menu->selected, 0);
      break;
    }
    case SEND_INPUT:
      RequestService::instance().answerPrompt(intOf(param), inputDlg->textField.getText());
      endDlg();
      break;
    case SEND_CHOICE:
      RequestService::instance().serverMenu(intOf(param));
      break;
    case SEND_INPUT_FOR_ID:
      if (const std::string text = inputDlg->textField.getText(); !text.empty()) {
        RequestService::instance().sendRename(text, intOf(param));
        NoticeBox::showWait();
      }
      break;
    case LOGIN_AGAIN:
      getLoginScreen().loginWithSavedAccount();
      Main::getInstance().closeKeyboard();
      break;
    default:
      if (actionId >= DISMISS && actionId <= DISMISS_LAST) endDlg();
  }
}

void GameCanvas::closeMessage() {
  NoticeBox::hide();
  msgDlg->clear();
  currentDialog = nullptr;
  LoginMenuScreen::shared().autoConnect = false;
  LoginMenuScreen::shared().retryTicks = 0;
}

void GameCanvas::exitClient() {
  if (!endsAlone()) {
    GameApp::getInstance().exit();
    return;
  }
  closeMessage();
  ClientTab::getInstance().switchToOldScene();
  SoundFunc::getInstance().stopAllSounds();
  ClientTab::getInstance().unloadNewScene();
}

// While the server thinks, an empty popup stands over the NPC.
void GameCanvas::chooseNpcMenu(int menuId, int optionId) {
  const CharPtr& player = Char::shared().ownChar;
  const NpcPtr npc = player ? player->focus.npc.lock() : nullptr;
  if (!npc || !npc->tmpl) return;
  constexpr int popupFrames = 100;
  ChatPopup::create("", popupFrames, npc);
  RequestService::instance().menu(npc->tmpl->id, menuId, optionId);
}

// The first text names the menu itself.
void GameCanvas::openNpcSubmenu(const std::vector<std::string>& texts) {
  const CharPtr& player = Char::shared().ownChar;
  if (!player || !player->focus.npc.lock()) return;
  if (texts.size() < 2) {
    chooseNpcMenu(menu->selected, 0);
    return;
  }
  std::vector<CommandPtr> entries;
  for (size_t i = 1; i < texts.size(); i++) {
    entries.push_back(canvasCommand(texts[i], NPC_SUBMENU_ENTRY, menu->selected));
  }
  menu->show(std::move(entries), 3);
}
