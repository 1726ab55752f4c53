/*
 * Walks the login screens without the player. Starting notes the account and the character; each
 * step then looks at the connection and the current screen and takes one action towards the world.
 * Arming restarts the pause and clears done, and a step that acts restarts the pause too.
 */
#include "login/auto_login_state.h"

#include <algorithm>

#include "automation/mod_settings.h"
#include "base/clock.h"
#include "login/account_list.h"
#include "login/connection_watch.h"
#include "login/login_menu_screen.h"
#include "login/login_screen.h"
#include "login/saved_account.h"
#include "login/select_char_scr.h"
#include "login/way_in.h"
#include "net/session/session.h"
#include "world/char/own_char.h"

void AutoLoginState::begin() {
  ModSettings::instance().autoLogin = true;
  current() = AutoLoginState{SavedAccount::name(), Char::getOwnChar().charId};
  // With armedAt still 0 the first step would not wait.
  arm();
}

void AutoLoginState::end() {
  ModSettings::instance().autoLogin = false;
  current().reset();
}

void AutoLoginState::arm() {
  if (!current()) return;
  current()->done = false;
  current()->armedAt = Clock::currentTimeMillis();
}

void AutoLoginState::autoLoginStep() {
  constexpr int pause = 3000;
  std::optional<AutoLoginState>& state = current();
  const int64_t now = Clock::currentTimeMillis();
  // Armed at 10000, a step acts at 13001 at the earliest.
  if (!state || state->done || !ModSettings::instance().autoLogin || now - state->armedAt <= pause) return;
  if (ConnectionWatch::instance().isWaiting()) return;  // the player has logged in or chosen a character

  if (Session::instance().state() != SessionState::Open) {
    const bool isMenu = LoginMenuScreen::isCurrent();
    // The state is empty after this, so nothing below may touch it.
    if (isMenu && !LoginMenuScreen::isTryingToConnect()) return end();
    LoginMenuScreen::showLoginMenu();
  } else if (wayIn() == WayIn::Pictures) {
    LoginMenuScreen::instance().startDownload();
  } else if (LoginScreen::isCurrent()) {
    LoginScreen::instance().loginByItself();
    // Sends the login once; the next arming allows another action.
    state->done = true;
  } else if (SelectCharScr::isCurrent()) {
    SelectCharScr::instance().enter(state->characterId);
    state->done = true;
  } else {
    const auto& accounts = AccountList::instance().accounts;
    const auto account = std::ranges::find(accounts, state->accountName, &Account::username);
    // A name missing from the list leaves the saved account unchanged.
    if (account != accounts.end()) SavedAccount::save(*account);
    LoginScreen::instance().switchToMe();
  }
  state->armedAt = now;
}
