#include "panel/option_menus.h"

#include "base/record_store.h"
#include "client/game_app.h"
#include "login/auto_login_state.h"
#include "login/connection_watch.h"
#include "login/login_screen.h"
#include "sound/sound_cues.h"
#include "texts/text_table.h"
#include "ui/game_canvas.h"
#include "world/char/char.h"
#include "world/player_options.h"

namespace {

// Flips a switch and keeps it for the next start.
void flip(bool& setting, const char* record) {
  setting = !setting;
  RecordStore::saveInt(record, setting ? 1 : 0);
}

}  // namespace

void OptionMenus::toggleAura() { flip(Char::shared().showAuras, "isPaintAura"); }

void OptionMenus::toggleAura2() { flip(Char::shared().showLevelAura, "isPaintAura2"); }

void OptionMenus::toggleSound() {
  SoundCues& cues = SoundCues::instance();
  flip(cues.isOn, "isPlaySound");
  if (cues.isOn) {
    cues.loadClips();
  } else {
    cues.stopAllSounds();
  }
}

void OptionMenus::toggleServerNotices() {
  bool& shown = PlayerOptions::instance().showsServerChat;
  shown = !shown;
  RecordStore::saveInt("serverchat", shown ? 0 : 1);
}

void OptionMenus::toggleAnalog() { flip(PlayerOptions::instance().hasStick, "analog"); }

void OptionMenus::toggleLowGraphics() {
  GameCanvas& canvas = GameCanvas::instance();
  RecordStore::saveInt("lowGraphic", canvas.lowGraphic ? 0 : 1);
  GameApp::instance().askForRestart(TextTable::instance().restartToUpdate);
}

void OptionMenus::logOutToLoginForm() {
  AutoLoginState::end();
  LoginScreen& form = LoginScreen::instance();
  ConnectionWatch::instance().logOut(form);
  form.enterRegisterMode();
}
