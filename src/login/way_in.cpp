/*
 * Derives the player's next step toward the world from the present state and takes it.
 */
#include "login/way_in.h"

#include "login/connection_watch.h"
#include "login/game_data_handshake.h"
#include "login/login_menu_screen.h"
#include "login/login_screen.h"
#include "net/requests/request_service.h"
#include "world/char/own_char.h"

WayIn wayIn() {
  // The order matters: missing pictures are tested before the accepted login, so they hold back
  // the request for the characters.
  if (Char::getOwnChar().charId != 0) return WayIn::World;
  if (PictureDownload::instance().missingVersion) return WayIn::Pictures;
  const GameDataHandshake& handshake = GameDataHandshake::instance();
  return handshake.isLoginAccepted() && !handshake.isAnyPending() ? WayIn::Characters : WayIn::Menu;
}

void goOn() {
  switch (wayIn()) {
    case WayIn::Menu:
      // An open login screen is left in place.
      if (!LoginScreen::isCurrent()) LoginMenuScreen::showLoginMenu();
      return;
    case WayIn::Pictures:
      return LoginMenuScreen::showDownload();
    case WayIn::Characters:
      ConnectionWatch::instance().startWait();
      return RequestService::instance().requestSelectChar();
    case WayIn::World:
      return;
  }
}
