#include "panel/option_menus.h"

#include "app/game_app.h"
#include "base/record_store.h"
#include "engine/platform.h"
#include "graphics/canvas.h"
#include "login/auto_login_state.h"
#include "login/connection_watch.h"
#include "login/login_screen.h"
#include "panel/panel_screen.h"
#include "play/world_screen.h"
#include "sound/sound_cues.h"
#include "sound/sound_func.h"
#include "texts/mod_texts.h"
#include "texts/text_table.h"
#include "ui/game_canvas.h"
#include "world/char/own_char.h"
#include "world/tasks/task.h"

namespace {

std::string marked(bool on, const std::string& caption) { return (on ? "[x]   " : "[  ]   ") + caption; }

bool isSecondClient() { return Client::current().isSecond(); }

// Flips a switch and keeps it for the next start.
void flip(bool& setting, const char* record) {
  setting = !setting;
  RecordStore::saveInt(record, setting ? 1 : 0);
}

}  // namespace

void OptionMenus::buildSystemMenu() {
  const TextTable& texts = TextTable::instance();
  const OwnChar& own = Char::getOwnChar();
  std::vector<std::string> rows = {texts.noticesCaption, texts.luckyNumber};
  if (own.extendedStats) rows.push_back(ModTexts::PLAYER_INFO);
  rows.push_back(texts.collectionBook);
  if (own.hasDisciple) rows.push_back(texts.discipleCaption);
  if (own.hasPartner) rows.push_back(ModTexts::PARTNER);
  rows.insert(rows.end(), {texts.changeFlag, texts.changeZone, texts.worldChat, texts.accountMenu,
                           texts.settingsMenu, texts.changeAccount});
  const bool isWorthKeeping = own.task && own.task->taskId >= 2;
  if (LoginScreen::shared().guestLogin && isWorthKeeping) rows.push_back(texts.registerToProtect);
  if (PanelScreen::shared().deletionOffered) rows.push_back(texts.deleteAccount);
  PanelScreen::shared().functionRows = std::move(rows);
}

void OptionMenus::buildOptionsList() {
  const GameCanvas& canvas = GameCanvas::instance();
  const TextTable& texts = TextTable::instance();
  if (!texts.isLoaded) return;
  const WorldScreen::Shared& world = WorldScreen::shared();
  std::vector<std::string> rows = {marked(Char::shared().showAuras, texts.auraSpecialCaption),
                                   marked(Char::shared().showLevelAura, texts.auraPowerCaption),
                                   marked(SoundFunc::isPlaySound(), texts.soundCaption)};
  const std::string lowGraphics = marked(canvas.lowGraphic, texts.lowGraphicsCaption);
  const std::string& otherSize = Canvas::shared().zoom < 2 ? texts.largeScreen : texts.smallScreen;
  if (engine::phone().isPhone) {
    rows.push_back(lowGraphics);
    if (canvas.isTouch) {
      rows.push_back(marked(world.buttons.hasStick, texts.virtualKeypadOn));
    } else {
      rows.push_back(marked(world.serverChatEnabled, texts.serverNoticesCaption));
    }
  } else if (!isSecondClient()) {  // the window belongs to the first
    rows.push_back(otherSize);
    rows.push_back(lowGraphics);
  }
  PanelScreen::shared().optionRows = std::move(rows);
}

void OptionMenus::toggleAura() {
  flip(Char::shared().showAuras, "isPaintAura");
  buildOptionsList();
}

void OptionMenus::toggleAura2() {
  flip(Char::shared().showLevelAura, "isPaintAura2");
  buildOptionsList();
}

void OptionMenus::toggleSound() {
  flip(SoundFunc::isPlaySound(), "isPlaySound");
  if (SoundFunc::isPlaySound()) {
    SoundCues::instance().loadClips();
  } else {
    SoundCues::instance().stopAllSounds();
  }
  buildOptionsList();
}

void OptionMenus::toggleServerNotices() {
  bool& shown = WorldScreen::shared().serverChatEnabled;
  shown = !shown;
  RecordStore::saveInt("serverchat", shown ? 0 : 1);
  buildOptionsList();
}

void OptionMenus::toggleAnalog() {
  TouchButtons& buttons = WorldScreen::shared().buttons;
  buttons.hasStick = !buttons.hasStick;
  RecordStore::saveInt("analog", buttons.hasStick ? 1 : 0);
  buttons.layout();
  buildOptionsList();
}

void OptionMenus::toggleLastMobileItem() {
  if (!engine::phone().isPhone) return;
  if (GameCanvas::instance().isTouch) {
    toggleAnalog();
  } else {
    toggleServerNotices();
  }
}

void OptionMenus::toggleLowGraphics() {
  GameCanvas& canvas = GameCanvas::instance();
  RecordStore::saveInt("lowGraphic", canvas.lowGraphic ? 0 : 1);
  GameApp::instance().askForRestart(TextTable::instance().restartToUpdate);
  buildOptionsList();
}

void OptionMenus::logOutToLoginForm() {
  AutoLoginState::end();
  ConnectionWatch::instance().leaveServer();
  PanelScreen::instance().hide();
  LoginScreen& form = LoginScreen::instance();
  form.switchToMe();
  form.enterRegisterMode();
}
