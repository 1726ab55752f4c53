/*
 * Saves the graphics choice for the next start, and leads a playing client back to the login form.
 */
#include "panel/option_menus.h"

#include "base/record_store.h"
#include "client/game_app.h"
#include "login/auto_login_state.h"
#include "login/connection_watch.h"
#include "login/login_screen.h"
#include "texts/text_table.h"
#include "ui/game_canvas.h"

void OptionMenus::toggleLowGraphics() {
  GameCanvas& canvas = GameCanvas::instance();
  // The running canvas keeps its value, so toggling twice before a restart saves the same choice.
  RecordStore::saveInt("lowGraphic", canvas.lowGraphic ? 0 : 1);
  GameApp::instance().askForRestart(TextTable::instance().restartToUpdate);
}

void OptionMenus::logOutToLoginForm() {
  AutoLoginState::end();
  LoginScreen& form = LoginScreen::instance();
  ConnectionWatch::instance().logOut(form);
  form.enterRegisterMode();
}
