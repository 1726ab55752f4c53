/*
 * Builds a menu whose rows lead to other panels, prompts and requests. makeRows pairs each caption
 * with its action, choosing by the state of the character, the login and what the server offers.
 * paintRow leaves the row itself to MenuPage and adds the mark for unread notices. The helpers at
 * the top are the longer actions, which need no page.
 */
#include "panel/function_page.h"

#include <algorithm>

#include "collection/radar.h"
#include "login/login_screen.h"
#include "login/server_offers.h"
#include "net/requests/request_service.h"
#include "net/team_flag.h"
#include "panel/option_menus.h"
#include "panel/paint/text_rows.h"
#include "panel/panel_lists.h"
#include "panel/panel_prompts.h"
#include "panel/panel_screen.h"
#include "texts/mod_texts.h"
#include "texts/text_table.h"
#include "ui/command.h"
#include "ui/game_canvas.h"
#include "world/char/own_char.h"
#include "world/tasks/task.h"

namespace {

void askForFlags() { RequestService::instance().npcService(FlagStep::LIST, -1); }

// The dead get a message, and no request goes out.
void openZoneList() {
  if (Char::getOwnChar().state == CharState::Dead) {
    GameCanvas::instance().startOKDlg(TextTable::instance().cannotWhileExhausted);
    return;
  }
  RequestService::instance().requestZoneList();
}

// "No" stands where other questions have "Yes", so that a quick tap doesn't delete an account.
void askToDeleteAccount() {
  const TextTable& texts = TextTable::instance();
  // Makes either answer: both close the dialog, but only the one with deletes set sends the
  // request.
  const auto answer = [](const std::string& caption, bool deletes) {
    return std::make_shared<Command>(caption, [deletes] {
      GameCanvas::instance().endDlg();
      if (deletes) RequestService::instance().menuExtra();
    });
  };
  GameCanvas::instance().startYesNoDlg(texts.confirmDeleteAccount, answer(texts.captionNo, false),
                                       answer(texts.captionYes, true));
}

}  // namespace

// Which rows there are depends on the character, the account and the server.
std::vector<MenuPage::Row> FunctionPage::makeRows() {
  const TextTable& texts = TextTable::instance();
  const OwnChar& own = Char::getOwnChar();
  std::vector<Row> rows = {{texts.noticesCaption, [this] { panel.open(PanelScreen::TYPE_NOTICES); }},
                           {texts.luckyNumber, nullptr}};
  // Optional rows shift the ones below them, so a row's number says nothing lasting about it.
  // Whoever needs a certain row must go by its caption, as paintRow does.
  if (own.extendedStats)
    rows.push_back({ModTexts::PLAYER_INFO, [this] { panel.open(PanelScreen::TYPE_PLAYER_INFO); }});
  rows.push_back({texts.collectionBook, [] { Radar::instance().openByPlayer(); }});
  // The follower rows only ask the server for the data; they don't open a panel themselves.
  if (own.hasDisciple)
    rows.push_back({texts.discipleCaption, [] { RequestService::instance().requestPetInfo(); }});
  if (own.hasPartner)
    rows.push_back({ModTexts::PARTNER, [] { RequestService::instance().requestPartner(); }});
  rows.push_back({texts.changeFlag, askForFlags});
  rows.push_back({texts.changeZone, openZoneList});
  rows.push_back({texts.worldChat, [] { PanelPrompts::instance().worldChat(); }});
  rows.push_back({texts.accountMenu, [this] { panel.open(PanelScreen::TYPE_ACCOUNT); }});
  rows.push_back({texts.settingsMenu, [this] { panel.open(PanelScreen::TYPE_OPTIONS); }});
  rows.push_back({texts.changeAccount, [] { LoginScreen::instance().switchAccount(); }});
  // A missing task counts like ids 0 and 1: a guest that early isn't offered registration.
  const bool isWorthKeeping = own.task && own.task->taskId >= 2;
  if (LoginScreen::shared().guestLogin && isWorthKeeping) {
    rows.push_back({texts.registerToProtect, [] { OptionMenus::instance().logOutToLoginForm(); }});
  }
  if (ServerOffers::instance().accountDeletion) rows.push_back({texts.deleteAccount, askToDeleteAccount});
  return rows;
}

void FunctionPage::paintRow(Canvas& g, const std::string& caption, int row, int y) {
  // Painted first, so that the mark comes to lie on top of the row.
  MenuPage::paintRow(g, caption, row, y);
  const auto& notices = PanelLists::instance().notices;
  // all_of is true for an empty list, so without notices there is no mark.
  const bool hasUnread = !std::ranges::all_of(notices, &NoticeEntry::read);
  if (hasUnread && caption == TextTable::instance().noticesCaption) text_rows::paintNewMark(g, panel, y);
}
