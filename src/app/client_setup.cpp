/*
 * Wires up one client before its first frame. The lower layers, such as canvas, menu, chat field
 * and sessions, only offer hooks, and the functions here fill them with calls to panels, login and
 * world, so those layers need not know them. setUpClient runs the steps in an order in which each
 * finds ready what it reads, and ends by choosing the loading screen.
 */
#include "app/client_setup.h"

#include <algorithm>

#include "app/display_scaler.h"
#include "app/layers.h"
#include "app/main.h"
#include "automation/mod_settings.h"
#include "base/clock.h"
#include "base/guarded.h"
#include "base/record_store.h"
#include "dispatch/message_order.h"
#include "engine/utf8.h"
#include "login/connection_watch.h"
#include "login/game_data_handshake.h"
#include "login/loading_screen.h"
#include "login/login_menu_screen.h"
#include "net/requests/request_service.h"
#include "net/session/message_dispatcher.h"
#include "net/session/second_session.h"
#include "net/session/server_profile.h"
#include "panel/panel_screen.h"
#include "play/mod/chat_words.h"
#include "play/mod/mod_buttons.h"
#include "play/world_screen.h"
#include "ui/chat_text_field.h"
#include "ui/game_canvas.h"
#include "ui/menu.h"
#include "world/effects/dust.h"
#include "world/game_tables.h"
#include "world/player_options.h"
#include "world/talk/menu_question.h"
#include "world/talk/npc_talk.h"

namespace {

void readClientType() {
  constexpr int lastType = 7;
  const int stored = RecordStore::loadInt("clienttype");
  // A stored number above the last type is replaced by the present one, so 9 is overwritten. -1
  // means nothing is stored and changes nothing; a number such as 3 is taken over.
  if (stored > lastType) {
    RecordStore::saveInt("clienttype", Clock::instance().clientType);
  } else if (stored != -1) {
    Clock::instance().clientType = stored;
  }
}

// A chat line. Some words are orders to the automation, and are not sent.
void say(const std::string& typed) {
  const std::string text = toLower(trim(typed));
  // The automation sees the line first, and what it accepts goes no further. Other lines are sent
  // trimmed and in lower case.
  if (ModController::instance().performWord(text) || text.empty()) return;
  RequestService::instance().chat(text);
}

// The second client saves memory and time.
int graphicsSetting() { return Client::current().isSecond() ? 1 : RecordStore::loadInt("lowGraphic"); }
int widestPanel() { return Client::current().isSecond() ? 176 : 177; }

void dropTextsOfMenu(bool byPlayer) {
  PanelScreen::instance().infoPopup = nullptr;
  if (PanelScreen* const second = PanelScreen::second()) second->infoPopup = nullptr;
  // The question is dropped only if the player closed the menu; otherwise it outlives the menu.
  if (byPlayer) MenuQuestion::instance().drop();
}

void hidePanels() {
  PanelScreen::instance().hide();
  if (PanelScreen* const second = PanelScreen::second()) second->hide();
}

void closePanels() {
  PanelScreen::instance().rememberedTab = {};
  PanelScreen::instance().hideNow();
}

void setUpLogin() {
  ConnectionWatch::instance().closePanels = closePanels;
  LoginMenuScreen::secondClientButton() = {[](Canvas& g) { ModButtons::instance().paintLoginButton(g); },
                                           [] { return ModButtons::instance().tapLoginButton(); }};
}

void setUpCanvas() {
  GameCanvas& canvas = GameCanvas::instance();
  const DisplayScaler& scaler = DisplayScaler::instance();
  const int graphics = graphicsSetting();
  // Sets the canvas size, which the panel width further down depends on.
  canvas.setUp(scaler.getWidth(), scaler.getHeight(), graphics == 1);
  canvas.messageClosed = [](bool wasNotice) {
    // The login attempts go on only when a notice is closed while autoLogin is on; any other
    // closed message ends them.
    if (!wasNotice || !ModSettings::instance().autoLogin) LoginMenuScreen::endAttempts();
  };
  canvas.layers = layers::open;
  canvas.isPanelShown = [] { return PanelScreen::instance().isShown; };
  canvas.hidePanels = hidePanels;
  // Fetches the world screen at each call instead of holding on to it from the start.
  canvas.world = []() -> Screen& { return WorldScreen::instance(); };
  canvas.menu->opening = [] { MenuQuestion::instance().drop(); };
  canvas.menu->closed = dropTextsOfMenu;
  ChatTextField::instance().say = say;
  Dust::instance().loadImages();
  PanelScreen::shared().lowGraphicSetting = graphics;
  // A narrow canvas limits the panel: at a width of 160 it gets 160 instead of 177.
  PanelScreen::shared().standardWidth = std::min(widestPanel(), canvas.width);
  LoginMenuScreen::instance();  // its constructor sets the camera up
  WorldScreen::shared().buttons.place();
}

}  // namespace

void setUpClient() {
  // Comes before setUpCanvas, which takes width and height from the scaler.
  DisplayScaler::instance().chooseZoom();
  MessageDispatcher& dispatcher = MessageDispatcher::instance();
  dispatcher.handle = handleMessage;
  dispatcher.report = [](ConnectionEvent event) {
    guarded("ConnectionWatch::handle", [&] { ConnectionWatch::instance().handle(event); });
  };
  // Both sessions report to the same dispatcher, whose two hooks are already filled when they get
  // to know it.
  Session::instance().setHandler(&dispatcher);
  SecondSession::instance().setHandler(&dispatcher);
  // Passes true when the stored version differs from that of the server profile.
  Main::instance().checkVersion(RecordStore::loadString("GameVersion") != ServerProfile::VERSION);
  GameTables::instance().damaged = [] {
    GameDataHandshake::instance().markDamaged(GameDataHandshake::General);
  };
  readClientType();
  setUpCanvas();
  PlayerOptions::instance().load();  // behind the layout: the stick is not made yet
  setUpLogin();

  LoadingScreen::loadImages();
  LoadingScreen::restart();
  GameCanvas::instance().currentScreen = &perClient<LoadingScreen>();
}
