/*
 * Prepares the canvas of a client: it measures the screen, reads the stored settings, loads the
 * pictures and makes the dialogs that are later filled again and again. setUp relies on the
 * version and the zoom that GameApp has set just before. Settings are spread to the shared state
 * of the panels, the world and the characters, where those parts look them up. The last two
 * functions serve painting and the dialogs.
 */
#include "app/game_canvas.h"

#include <algorithm>

#include "app/display_scaler.h"
#include "app/game_app.h"
#include "app/main.h"
#include "base/clock.h"
#include "base/record_store.h"
#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "panel/panel_screen.h"
#include "ui/login/login_menu_screen.h"
#include "ui/login/login_screen.h"
#include "ui/screens/screen.h"
#include "ui/widgets/command.h"
#include "ui/widgets/frame_painter.h"
#include "ui/widgets/input_dialog.h"
#include "ui/widgets/menu.h"
#include "ui/widgets/message_dialog.h"
#include "ui/widgets/notice_box.h"
#include "world/char/char.h"
#include "world/effects/dust.h"
#include "world/world_screen.h"

namespace {

// The second client saves memory and time.
bool alwaysLowGraphic() { return Client::current().isSecond(); }
int widestPanel() { return Client::current().isSecond() ? 176 : 177; }

// A stored value above 7 is replaced in the store by the current type, and -1 leaves both as they
// are. Whatever else is stored becomes the current type.
void readClientType() {
  constexpr int lastType = 7;
  const int stored = RecordStore::loadInt("clienttype");
  if (stored > lastType) {
    RecordStore::saveInt("clienttype", Clock::shared().clientType);
  } else if (stored != -1) {
    Clock::shared().clientType = stored;
  }
}

}  // namespace

// The menu exists from here on, but the dialogs stay null until setUp, so no dialog may be opened
// or ended before that.
GameCanvas::GameCanvas() : menu(std::make_shared<Menu>()) {}

GameCanvas::~GameCanvas() = default;

void GameCanvas::setUp() {
  const std::string& version = GameApp::getInstance().version;
  Main::getInstance().checkVersion(RecordStore::loadString("GameVersion") != version);

  const DisplayScaler& scaler = DisplayScaler::getInstance();
  width = scaler.getWidth();
  height = scaler.getHeight();
  // Integer halves: a width of 241 gives 120.
  halfWidth = width / 2;
  halfHeight = height / 2;
  isTouch = true;
  isWidthAtLeast240 = width >= 240;
  isWidthBelow320 = width < 320;
  if (height <= 160) {
    FramePainter::shared().barHeight = 15;
    Screen::shared().cmdH = 17;
  }
  Screen::shared().cmdBarHeight = TextFont::mediumMaroon().getHeight() + 8;

  readSettings();
  loadImages();
  framePainter = std::make_shared<FramePainter>();
  msgDlg = std::make_shared<MessageDialog>();
  inputDlg = std::make_shared<InputDialog>();
  // A screen narrower than the usual panel limits it: 160 game pixels give 160, and 320 give 177,
  // or 176 for the second client.
  PanelScreen::shared().standardWidth = std::min(widestPanel(), width);
  LoginMenuScreen::instance();  // its making sets the camera up
}

void GameCanvas::readSettings() {
  readClientType();
  // The second client does not look at the stored choice. For the others 1 alone means low, and
  // any other number means full graphics.
  const int graphics = alwaysLowGraphic() ? 1 : RecordStore::loadInt("lowGraphic");
  PanelScreen::shared().lowGraphicSetting = graphics;
  lowGraphic = graphics == 1;
  // The defaults differ: server chat is on unless 1 is stored, while the auras below are off
  // unless 1 is stored.
  WorldScreen::shared().serverChatEnabled = RecordStore::loadInt("serverchat") != 1;
  Char::shared().showAuras = RecordStore::loadInt("isPaintAura") == 1;
  Char::shared().showLevelAura = RecordStore::loadInt("isPaintAura2") == 1;
}

void GameCanvas::loadImages() {
  spinnerImage = Image::loadX4("/mainImage/myTexture2df.png");
  inputFieldIcon = Image::loadX4("/mainImage/myTexture2der.png");
  // The number is part of the file name, so the three files end in 0, 1 and 2.
  for (size_t i = 0; i < frameBorderImages.size(); i++) {
    frameBorderImages[i] = Image::loadX4("/mainImage/myTexture2dbd" + std::to_string(i) + ".png");
  }
  Command::loadImages();
  Dust::instance().loadImages();
}

void GameCanvas::resetTranslate(Canvas& g) {
  // Moving by the negative of the present offset brings the origin back to 0, 0, however far the
  // painter before had moved it.
  g.translate(-g.getTranslateX(), -g.getTranslateY());
  g.setClip(0, 0, width, height);
}

// Both tests are needed: msgDlg is also used for plain messages, and it still exists when another
// dialog or none is open.
bool GameCanvas::isWaitShown() const { return currentDialog == msgDlg.get() && msgDlg->spinner; }
