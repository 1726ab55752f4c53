/*
 * Shows the logo and then a spinner while a shared step counter decides what happens next. At step
 * 30 the settings are applied once, and from step 150 on the state of the session decides whether
 * the login menu takes over. chooseServerAndConnect() is called from outside and starts the
 * connection that update() later judges.
 */
#include "login/loading_screen.h"

#include "graphics/canvas.h"
#include "login/connection_watch.h"
#include "login/login_menu_screen.h"
#include "login/mod_images.h"
#include "login/server_list.h"
#include "login/server_list_screen.h"
#include "net/session/session.h"
#include "sound/sound_cues.h"
#include "texts/text_table.h"
#include "ui/game_canvas.h"
#include "world/char/confirmed_mark.h"

namespace {
constexpr int LOGO_STEPS = 30, LEAST_STEPS = 150;
}

bool LoadingScreen::isCurrent() { return dynamic_cast<LoadingScreen*>(GameCanvas::instance().currentScreen); }

void LoadingScreen::loadImages() {
  ModImages::instance().loadImages();
  ConfirmedMark::instance().loadImages();
}

void LoadingScreen::chooseServerAndConnect() {
  ServerList& servers = ServerList::instance();
  servers.chooseServer();
  TextTable::instance().load(servers.selected().region);
  ConnectionWatch::instance().connect();
}

void LoadingScreen::update() {
  int& step = shared().stepCount;
  // restart() sets the counter back, but not this flag, so the same screen doesn't apply its
  // settings twice.
  if (step == LOGO_STEPS && !settingsApplied_) {
    settingsApplied_ = true;
    applySettings();
  }
  if (++step < LEAST_STEPS) return;

  const SessionState session = Session::instance().state();
  const bool isIdle = session == SessionState::Idle;
  const bool isElsewhere = !ServerList::instance().isSelected(Session::instance().address());
  // While the session is still connecting, neither branch applies and the spinner goes on. An idle
  // session counts as lost only if its address is that of the selected server.
  if (session == SessionState::Open || (isIdle && isElsewhere)) {
    LoginMenuScreen::showLoginMenu();  // which connects by itself
  } else if (isIdle) {
    ConnectionWatch::instance().handle({ConnectionEvent::Lost, true});  // to the menu, with a message
  }
}

void LoadingScreen::applySettings() {
  SoundCues::instance().start();
  // Without an earlier choice the first list is read and the player is sent to choose from it.
  if (ServerList::wasEverChosen()) {
    ServerList::instance().loadStoredServerList();
  } else {
    ServerList::instance().readFirstList();
    ServerListScreen::showServerList();
  }
}

void LoadingScreen::paint(Canvas& g) {
  const GameCanvas& canvas = GameCanvas::instance();
  g.setColor(0);
  g.fillRect(0, 0, canvas.width, canvas.height);
  if (shared().stepCount < LOGO_STEPS) {
    ModImages::instance().paintLogo(g, canvas.halfWidth, canvas.halfHeight);
  } else {
    GameCanvas::instance().paintSpinner(canvas.halfWidth, canvas.halfHeight, g);
  }
}
