#include "panel/option_menus.h"

#include "app/game_canvas.h"
#include "app/main.h"
#include "automation/mod_settings.h"
#include "base/game_util.h"
#include "base/record_store.h"
#include "engine/utf8.h"
#include "graphics/canvas.h"
#include "net/session/session.h"
#include "panel/panel_screen.h"
#include "sound/sound_func.h"
#include "texts/mod_texts.h"
#include "texts/text_table.h"
#include "ui/login/login_screen.h"
#include "world/char/char.h"
#include "world/tasks/task.h"
#include "world/world_screen.h"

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
  const TextTable& texts = TextTable::getInstance();
  const Char& own = Char::getOwnChar();
  std::vector<std::string> rows = {texts.noticesCaption, texts.luckyNumber};
  if (own.extendedStats) rows.push_back(ModTexts::playerInfo);
  rows.push_back(texts.collectionBook);
  if (own.hasDisciple) rows.push_back(texts.discipleCaption);
  if (own.hasPartner) rows.push_back(ModTexts::partner);
  rows.insert(rows.end(), {texts.changeFlag, texts.changeZone, texts.worldChat, texts.accountMenu, texts.settingsMenu,
                           texts.changeAccount});
  const bool isWorthKeeping = own.task && own.task->taskId >= 2;
  if (LoginScreen::shared().guestLogin && isWorthKeeping) rows.push_back(texts.registerToProtect);
  if (PanelScreen::shared().deletionOffered) rows.push_back(texts.deleteAccount);
  PanelScreen::shared().functionRows = std::move(rows);
}

void OptionMenus::buildOptionsList() {
  const GameCanvas& canvas = GameCanvas::getInstance();
  const TextTable& texts = TextTable::getInstance();
  if (!texts.isLoaded) return;
  const WorldScreen::Shared& world = WorldScreen::shared();
  std::vector<std::string> rows = {marked(Char::shared().showAuras, texts.auraSpecialCaption),
                                   marked(Char::shared().showLevelAura, texts.auraPowerCaption),
                                   marked(canvas.isPlaySound, texts.soundCaption)};
  const std::string lowGraphics = marked(canvas.lowGraphic, texts.lowGraphicsCaption);
  const bool isLarge = Canvas::shared().zoom < 2;
  if (Main::getInstance().isIPhone) {
    rows.push_back(lowGraphics);
    if (canvas.isTouch) {
      rows.push_back(marked(world.analogMode != 0, texts.virtualKeypadOn));
    } else {
      rows.push_back(marked(world.serverChatEnabled, texts.serverNoticesCaption));
    }
  } else if (isSecondClient()) {
    rows.push_back(marked(!isLarge, isLarge ? texts.largeScreen : texts.smallScreen));
  } else {
    rows.push_back(marked(true, isLarge ? texts.largeScreen : texts.smallScreen));
    rows.push_back(lowGraphics);
  }
  PanelScreen::shared().optionRows = std::move(rows);
}

void OptionMenus::buildModOptionsList() {
  if (!TextTable::getInstance().isLoaded) return;
  const ModSettings& settings = ModSettings::getInstance();
  PanelScreen::shared().modFunctionRows = {marked(true, ModTexts::highFps),
                                           marked(settings.autoZoneUpdate, ModTexts::zoneUpdate),
                                           marked(settings.zoneChars, ModTexts::zoneChars),
                                           marked(settings.discipleInfo, ModTexts::discipleInfo),
                                           marked(settings.autoCrystallize, ModTexts::autoCrystallize),
                                           marked(settings.autoWheel, ModTexts::autoWheel),
                                           marked(settings.autoRevive, ModTexts::autoRevive),
                                           marked(settings.autoLogin, ModTexts::autoLogin),
                                           marked(settings.showAssistButton, ModTexts::assistButton),
                                           marked(settings.showXmapButton, ModTexts::xmapButton)};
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
  flip(GameCanvas::getInstance().isPlaySound, "isPlaySound");
  if (GameCanvas::getInstance().isPlaySound) {
    loadClips();
  } else {
    stopAllSounds();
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
  int& mode = WorldScreen::shared().analogMode;
  mode = mode == 0 ? 1 : 0;
  RecordStore::saveInt("analog", mode);
  WorldScreen::layoutSkillBar();
  buildOptionsList();
}

void OptionMenus::toggleLastMobileItem() {
  if (!Main::getInstance().isIPhone) return;
  if (GameCanvas::getInstance().isTouch) {
    toggleAnalog();
  } else {
    toggleServerNotices();
  }
}

void OptionMenus::toggleLowGraphics() {
  GameCanvas& canvas = GameCanvas::getInstance();
  RecordStore::saveInt("lowGraphic", canvas.lowGraphic ? 0 : 1);
  canvas.askForRestart(TextTable::getInstance().restartToUpdate);
  buildOptionsList();
}

void OptionMenus::logOutToLoginForm() {
  GameCanvas& canvas = GameCanvas::getInstance();
  Session::getInstance().close();
  canvas.panel->hide();
  LoginScreen& form = canvas.getLoginScreen();
  form.switchToMe();
  form.enterRegisterMode();
}

void OptionMenus::loadClips() { SoundFunc::getInstance().init(MUSIC_COUNT, EFFECT_COUNT); }

void OptionMenus::stopAllSounds() {
  if (!isSecondClient()) SoundFunc::getInstance().stopAllSounds();
}

void OptionMenus::play(int effect, float volume) { SoundFunc::getInstance().playSound(effect, volume); }

void OptionMenus::count(int effect, float volume) {
  cueCount_++;
  play(effect, volume);
}

void OptionMenus::playEffectAt(int x, int y, int effect, float volume) { play(effect, volume); }

void OptionMenus::cueHit(bool kick, float volume) {
  const bool isMedium = GameUtil::randomBelow(3) != 0;
  if (kick) {
    count(isMedium ? MEDIUM_KICK : LOW_KICK, volume);
  } else {
    count(isMedium ? MEDIUM_PUNCH : LOW_PUNCH, volume);
  }
}

void OptionMenus::cueFootstep(float volume) {
  if (GameCanvas::getInstance().gameTick % 8 == 0) count(MOVE, volume);
}

void OptionMenus::cueKiRun() {
  if (GameCanvas::getInstance().gameTick % 8 == 0) count(KHICHAY, 0.2f);
}

void OptionMenus::cueEveryFifteenth() {
  if (++cueCount_ % 15 == 0) play(TRAIDAT_RULO, 0.5f);
}

void OptionMenus::cueAirShip() {
  if (++airShipCalls_ % 2 == 0) SoundFunc::getInstance().playMusic(AIR_SHIP, 0.3f);
}

void OptionMenus::cueRainLoop() { SoundFunc::getInstance().playMusic(RAIN, 0.3f); }
void OptionMenus::cueHpUp() { play(HP_UP, 0.5f); }
void OptionMenus::cueFlashSkill() { count(SOLVEKAN, 0.5f); }
void OptionMenus::cueCharge() { count(OLVREN_CHARGE, 0.3f); }
void OptionMenus::cueGong() { count(GONG, 0.2f); }
void OptionMenus::cueGetItem() { count(GET_ITEM, 0.3f); }
void OptionMenus::cueBigExplode() { count(BIG_EXPLODE, 0.5f); }
void OptionMenus::cueExplode() { count(EXPLODE_1, 0.5f); }
void OptionMenus::cueProjectileHit() { count(EXPLODE_1, 0.5f); }
void OptionMenus::cueWaveEarth() { count(TRAIDAT_RULO, 1.0f); }
void OptionMenus::cueWaveOlvren() { count(OLVREN_RULO, 0.3f); }
void OptionMenus::cueLaserOlvren() { count(OLVREN_LAZER, 0.3f); }
void OptionMenus::cueWaveTekkar() { count(TEKKAR_RULO, 0.3f); }
void OptionMenus::cueProjectile(int kind) { count(kind == 13 ? NORMAL_RULO : TEKKAR_RULO, 0.1f); }
void OptionMenus::cueStepQuiet() { count(MOVE, 0.1f); }
void OptionMenus::cueStep() { count(MOVE, 0.2f); }
void OptionMenus::cuePanelOpen() { count(PANEL_OPEN, 0.5f); }
void OptionMenus::cueButtonClick() { count(BUTTON_CLICK, 0.5f); }
void OptionMenus::cueFly() { count(FLY, 0.2f); }
void OptionMenus::cueButtonClose() { count(BUTTON_CLOSE, 0.5f); }
void OptionMenus::cuePanelClick() { count(PANEL_CLICK, 0.5f); }
void OptionMenus::cueEatBean() { count(EAT_PEAN, 0.5f); }
void OptionMenus::cueOpenDialog() { play(OPEN_DIALOG, 0.5f); }
void OptionMenus::cueRevive() { count(HOISINH, 0.5f); }
void OptionMenus::cueRadarClick() { play(RADAR_CLICK, 0.5f); }
void OptionMenus::cueRadarItem() { play(RADAR_ITEM, 0.5f); }
