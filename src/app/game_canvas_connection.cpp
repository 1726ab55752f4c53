/*
 * Opens the game connection and carries out the full retreat to a login screen. The retreat goes
 * from the outside in: sound and background, the world, the panels, the connection, then the login
 * state, and at the end the new screen. World and panels are cleared under separate guards, so
 * that a failure in one does not keep the other from being cleared or the connection from being
 * left.
 */
#include "app/connection_watch.h"
#include "app/game_app.h"
#include "app/game_canvas.h"
#include "base/guarded.h"
#include "clan/clan_message.h"
#include "dispatch/message_dispatcher.h"
#include "net/session/second_session.h"
#include "panel/panel_screen.h"
#include "sound/sound_cues.h"
#include "ui/login/login_menu_screen.h"
#include "ui/login/login_screen.h"
#include "ui/screens/screen.h"
#include "ui/widgets/info_ticker.h"
#include "ui/widgets/menu.h"
#include "ui/widgets/notice_box.h"
#include "ui/widgets/npc_talk.h"
#include "world/char/char.h"
#include "world/effects/bg_effect.h"
#include "world/effects/effect_list.h"
#include "world/map/tile_map.h"
#include "world/tasks/task_pointer.h"
#include "world/world_screen.h"

namespace {

// Nothing of the world may act or be shown in front of the login menu.
void leaveWorld() {
  GameCanvas& canvas = GameCanvas::getInstance();
  // Let go before the instance is cleared, since currentScreen is a bare pointer and would not
  // notice that the world screen is gone. Another current screen stays.
  if (canvas.isWorldCurrent()) canvas.currentScreen = nullptr;
  Char::shared().ownChar = nullptr;
  WorldScreen::clearInstance();
  WorldScreen::clearMapObjects();
  NoticeBox::hide();
  WorldScreen::Shared& world = WorldScreen::shared();
  for (const auto& ticker : {world.infoTicker, world.chatTicker}) {
    // Either ticker may be null here.
    if (ticker) ticker->clear();
  }
  TaskPointer::getInstance().active = false;
  NpcTalk::instance().drop();
  WorldScreen::setupCamera(-1, -1);
  // Written after setupCamera, so that 100 is the x that remains.
  world.camera.x = 100;
  world.paintEnabled = true;

  Char::shared().itemTimers.clear();
  world.itemTimers.clear();
  TileMap::getInstance().decorations.clear();
  BgEffect::shared().layers.clear();
  EffectList::getInstance().clear();
  ClanMessage::shared().board.clear();
}

}  // namespace

void GameCanvas::connect() {
  Session& session = Session::getInstance();
  // A second call while connected changes nothing, so callers need not ask first.
  if (session.connected()) return;
  session.connect(GameApp::getInstance().host, GameApp::getInstance().port);
}

void GameCanvas::closePanels() {
  PanelScreen& panel = PanelScreen::instance();
  panel.tab = 0;
  panel.selectedRow = panel.resetSelection();
  panel.resetTabMemory();
  panel.clearCombineList();
  panel.hideNow();
  panel.infoPopup = nullptr;
  // Drops the shared second panel, while the first is kept and only reset and hidden.
  PanelScreen::shared().second = nullptr;
  menu->showing = false;
}

// Whatever goes wrong on the way, it ends on the given screen and without a connection.
void GameCanvas::doResetToLoginScr(Screen& screen) {
  SoundCues::instance().stopAllSounds();
  TileMap::getInstance().bgVariant = TileMap::getInstance().lastBgVariant = 0;
  guarded("GameCanvas::leaveWorld", leaveWorld);
  guarded("GameCanvas::closePanels", [this] { closePanels(); });
  ConnectionWatch::getInstance().leaveServer();
  // A map message put aside belongs to the server just left and must not be handled after the next
  // login.
  MessageDispatcher::getInstance().savedMapMessage = nullptr;
  // Both flags go down here, so that neither a map load nor a reset that was under way is carried
  // over to the new screen.
  isLoadingMap = resetToLoginPending = false;

  LoginScreen::shared().inputLocked = false;
  LoginMenuScreen::endRedirect();
  LoginMenuScreen::leaveDownload();
  LoginMenuScreen::restartAttempts();
  // Comes last, so the screen starts with the login state already reset. It also ends the time
  // without a current screen that leaveWorld may have begun.
  screen.switchToMe();
}
