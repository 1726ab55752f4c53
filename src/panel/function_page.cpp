#include "panel/function_page.h"

#include <algorithm>

#include "automation/mod_actions.h"
#include "collection/radar.h"
#include "login/login_screen.h"
#include "net/requests/request_service.h"
#include "panel/option_menus.h"
#include "panel/paint/panel_header.h"
#include "panel/paint/text_rows.h"
#include "panel/panel_prompts.h"
#include "panel/panel_screen.h"
#include "texts/mod_texts.h"
#include "texts/text_table.h"
#include "ui/command.h"
#include "ui/game_canvas.h"
#include "ui/notice_box.h"
#include "world/char/own_char.h"

void FunctionPage::opened() {
  OptionMenus::instance().buildSystemMenu();
  panel.startRows(24, PanelList::Start::restore);
}

int FunctionPage::rows() const { return static_cast<int>(PanelScreen::shared().functionRows.size()); }

// By caption: which rows there are depends on the character, the account and the server.
void FunctionPage::fire() {
  const auto& rows = PanelScreen::shared().functionRows;
  if (panel.selectedRow < 0 || panel.selectedRow >= static_cast<int>(rows.size())) return;
  const std::string row = rows[panel.selectedRow];
  const TextTable& texts = TextTable::instance();
  if (row == texts.noticesCaption) {
    panel.openNoticeList();
  } else if (row == ModTexts::PLAYER_INFO) {
    panel.openPlayerInfo();
  } else if (row == texts.collectionBook) {
    panel.goBack();
    if (Radar::instance().allEntries.empty()) RequestService::instance().radar(0, -1);
    Radar::instance().switchToMe();
  } else if (row == texts.discipleCaption) {
    panel.openDiscipleInfo();
  } else if (row == ModTexts::PARTNER) {
    panel.openPartnerInfo();
  } else if (row == texts.changeFlag) {
    RequestService::instance().npcService(0, -1);
    NoticeBox::showWait();
  } else if (row == texts.changeZone) {
    openZoneList();
  } else if (row == texts.worldChat) {
    PanelPrompts::instance().worldChat();
  } else if (row == texts.accountMenu) {
    panel.openAccountList();
  } else if (row == texts.settingsMenu) {
    panel.openOptions();
  } else if (row == texts.changeAccount) {
    LoginScreen::instance().switchAccount();
  } else if (row == texts.registerToProtect) {
    OptionMenus::instance().logOutToLoginForm();
  } else if (row == texts.deleteAccount) {
    askToDeleteAccount();
  }
}

void FunctionPage::openZoneList() const {
  if (Char::getOwnChar().state == CharState::Dead) {
    GameCanvas::instance().startOKDlg(TextTable::instance().cannotWhileExhausted);
    return;
  }
  ModActions::instance().zoneTabRequested = true;
  RequestService::instance().requestZoneList();
}

// "No" stands where other questions have their yes: one slip must not lose an account.
void FunctionPage::askToDeleteAccount() const {
  const TextTable& texts = TextTable::instance();
  const auto answer = [](const std::string& caption, bool deletes) {
    return std::make_shared<Command>(caption, [deletes] {
      GameCanvas::instance().endDlg();
      if (deletes) RequestService::instance().menuExtra();
    });
  };
  GameCanvas::instance().startYesNoDlg(texts.confirmDeleteAccount, answer(texts.captionNo, false),
                                       answer(texts.captionYes, true));
}

void FunctionPage::paint(Canvas& g) {
  const auto& rows = PanelScreen::shared().functionRows;
  const auto& notices = PanelScreen::shared().noticeList;
  const bool hasUnread =
      std::any_of(notices.begin(), notices.end(), [](const NoticeEntry& notice) { return !notice.read; });
  paintRows(g, [&](int row, int y) {
    text_rows::paintCaption(g, panel, rows[row], row, y);
    if (hasUnread && rows[row] == TextTable::instance().noticesCaption) text_rows::paintNewMark(g, panel, y);
  });
}

void FunctionPage::paintHeader(Canvas& g) {
  const PanelHeader header(panel, g);
  header.portrait(Char::getOwnChar());
  header.server();
}
