#include "automation/mod_settings.h"

#include <utility>

#include "automation/item_use.h"
#include "automation/mod_actions.h"
#include "automation/mod_workers.h"
#include "automation/numbers.h"
#include "automation/travel/travel_controller.h"
#include "automation/way_back.h"
#include "base/game_util.h"
#include "base/process.h"
#include "base/record_store.h"
#include "engine/platform.h"
#include "sound/music_player.h"
#include "texts/mod_texts.h"
#include "world/char/own_char.h"
#include "world/talk/notice.h"

namespace {

constexpr int DEFAULT_FPS = 60, DEFAULT_BEAN_PERCENT = 20;

bool isSecondClient() { return Client::current().isSecond(); }

// The second client keeps only what belongs to it alone.
size_t storedFields() { return isSecondClient() ? 7 : 11; }

}  // namespace

void ModSettings::loadSettings() {
  const std::string record = RecordStore::loadString("ModSettings").value_or("");
  const std::vector<std::string> fields = GameUtil::split(record, ";");
  if (fields.size() == storedFields()) {
    const auto isOn = [&](size_t field) { return fields[field] == "1"; };
    targetFps = parseInt(fields[0]).value_or(DEFAULT_FPS);
    zoneChars = isOn(1);
    showAssistButton = isOn(2);
    showXmapButton = isOn(3);
    beanHpPercent = parseInt(fields[4]).value_or(DEFAULT_BEAN_PERCENT);
    beanMpPercent = parseInt(fields[5]).value_or(DEFAULT_BEAN_PERCENT);
    bossNotices = isOn(6);
    if (!isSecondClient()) {
      MachineSettings& machine = MachineSettings::instance();
      machine.intAmounts = isOn(7);
      machine.resourceBitFlip = isOn(8);
      machine.debugMode = isOn(9);
      machine.hideNotch = isOn(10);
    }
  }
  autoChatText = RecordStore::loadString("ModAutoChat").value_or("");
  worldChatText = RecordStore::loadString("ModAutoChatTG").value_or("");
}

void ModSettings::saveSettings() {
  const MachineSettings& machine = MachineSettings::instance();
  // clang-format off
  const int values[] = {targetFps,          zoneChars,     showAssistButton,
                        showXmapButton,     beanHpPercent, beanMpPercent,
                        bossNotices,        machine.intAmounts, machine.resourceBitFlip,
                        machine.debugMode,  machine.hideNotch};
  // clang-format on
  std::string record;
  for (size_t i = 0; i < storedFields(); i++) record += (i == 0 ? "" : ";") + std::to_string(values[i]);
  RecordStore::saveString("ModSettings", record);
}

void ModSettings::resetSettings() {
  applyTargetFps("", false);
  zoneChars = showAssistButton = showXmapButton = bossNotices = true;
  beanHpPercent = beanMpPercent = DEFAULT_BEAN_PERCENT;
  if (!isSecondClient()) MachineSettings::instance().hideNotch = false;
  saveSettings();
}

void ModSettings::startUp() {
  loadSettings();
  ModActions::instance().autoItems.clear();
  applyTargetFps(std::to_string(targetFps), false);
  if (isSecondClient()) return;
  engine::setGameSpeed(1);
  MusicPlayer::instance().loadMusicList();
}

void ModSettings::setActive(bool on) {
  automationActive = on;
  if (!on) return;
  const int charId = Char::getOwnChar().charId;
  if (std::exchange(activeCharId_, charId) != charId) dropErrands();
}

// What was meant for one character shall neither move the next one nor cost it anything.
void ModSettings::dropErrands() {
  if (TravelController::instance().travelActive) TravelController::instance().stopTravel();
  AutoPlaySettings::instance().stayHere();
  goBack = locateBoss = autoChatOn = worldChatOn = false;
  goBackMap = goBackZone = -1;
  autoBuyItem = nullptr;
  autoBuyCount = 0;
  statRaiseIndex = -1;
  statRaiseTarget = 0;
  ModActions& actions = ModActions::instance();
  actions.innerPowerTarget = -1;
  actions.innerPowerName.clear();
  actions.autoItems.clear();
}

void ModSettings::applyTargetFps(std::string_view text, bool save) {
  const int value = parseInt(text).value_or(0);
  targetFps = value >= 30 && value <= 240 ? value : DEFAULT_FPS;
  // The machine's; chosen by the player alone.
  if (save || !isSecondClient()) engine::setFrameRate(targetFps);
  if (save) saveSettings();
}

void ModSettings::setGameSpeed(std::string_view text) {
  const int value = parseInt(text).value_or(0);
  if (value < 1 || value > 10) return notify("Chỉ nhập số từ 1 đến 10");
  engine::setGameSpeed(value);
  notify(ModTexts::GAME_SPEED + (": " + std::to_string(value)));
}

void ModSettings::setRunSpeed(std::string_view text) {
  const int value = parseInt(text).value_or(-1);
  if (value < 0 || value > 50) return notify("Chỉ nhập số từ 0 đến 50");
  Char::getOwnChar().speed = value;
  Char::getOwnChar().chosenSpeed = value;
  notify(ModTexts::RUN_SPEED + (": " + std::to_string(value)));
}

void ModSettings::setAutoBuy(const ItemPtr& item, std::string_view text) {
  const int value = parseInt(text).value_or(0);
  if (value < 1 || value > 500) return notify("Chỉ nhập số từ 1 đến 500");
  autoBuyItem = item;
  autoBuyCount = value;
  ModWorkers::instance().resetBuyCount(value);
  notify("Tự động mua " + std::to_string(value) + " " + ItemUse::nameOf(item));
}
