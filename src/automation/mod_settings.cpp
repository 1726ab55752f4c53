/*
 * Keeps the player's settings across runs and applies those that act on the engine or the
 * character. Two records of numbers parted by semicolons hold them; one list of fields per record
 * serves both reading and writing, so the two cannot drift apart. Values that belong to the
 * machine are left out for the second client. setActive watches which character plays and drops
 * the errands of the one before.
 */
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

bool isSecondClient() { return Client::current().isSecond(); }

// The fields of each record, in its order. New ones come last: an older record is shorter.

constexpr auto eachStored = [](ModSettings& settings, auto visit) {
  // Only its position tells a field apart in the record. Moving or removing a line would load
  // stored numbers into the wrong settings.
  visit(settings.targetFps);
  visit(settings.zoneChars);
  visit(settings.showAssistButton);
  visit(settings.showXmapButton);
  visit(settings.beanHpPercent);
  visit(settings.beanMpPercent);
  visit(settings.bossNotices);
  if (isSecondClient()) return;  // what belongs to the machine is stored by the first client
  MachineSettings& machine = MachineSettings::instance();
  visit(machine.intAmounts);
  visit(machine.resourceBitFlip);
  visit(machine.debugMode);
  visit(machine.hideNotch);
};

// None that makes the character fight, travel, log in or pay: the next run begins without.
constexpr auto eachSwitch = [](ModSettings& settings, auto visit) {
  visit(settings.dodgeBigMobs);
  visit(settings.crossTerrain);
  visit(settings.teleportToTarget);
  visit(settings.autoPickUp);
  visit(settings.pickAll);
  visit(settings.pickFar);
  visit(settings.autoBean);
  visit(settings.beanForDisciple);
  visit(settings.beanInterval);
  visit(settings.lineToBoss);
  visit(settings.focusBoss);
  visit(settings.discipleInfo);
  visit(settings.autoZoneUpdate);
  visit(settings.gridInventory);
  if (!isSecondClient()) visit(MachineSettings::instance().simpleMode);
};

// A field that is absent or not a number keeps its present value. From "30;x;0" the first field
// becomes 30, the second stays as it was, the third becomes 0 or false, and the rest are
// untouched.
void readRecord(const std::string& record, ModSettings& settings, auto eachField) {
  const auto fields = GameUtil::split(record, ";");
  size_t next = 0;
  eachField(settings, [&](auto& value) {
    if (next < fields.size()) value = parseInt(fields[next++]).value_or(value);
  });
}

// Switches are written as 1 or 0, because the visitor takes an int. The usual values of eachStored
// begin "60;1;1;1;20;20;1".
std::string recordOf(ModSettings& settings, auto eachField) {
  std::string record;
  eachField(settings, [&](int value) { record += (record.empty() ? "" : ";") + std::to_string(value); });
  return record;
}

}  // namespace

void ModSettings::loadSettings() {
  readRecord(RecordStore::loadString("ModSettings").value_or(""), *this, eachStored);
  readRecord(RecordStore::loadString("ModSwitches").value_or(""), *this, eachSwitch);
  autoChatText = RecordStore::loadString("ModAutoChat").value_or("");
  worldChatText = RecordStore::loadString("ModAutoChatTG").value_or("");
}

void ModSettings::saveSettings() { RecordStore::saveString("ModSettings", recordOf(*this, eachStored)); }

void ModSettings::saveSwitches() { RecordStore::saveString("ModSwitches", recordOf(*this, eachSwitch)); }

void ModSettings::resetSettings() {
  applyTargetFps("", false);
  zoneChars = showAssistButton = showXmapButton = bossNotices = true;
  beanHpPercent = beanMpPercent = USUAL_BEAN_PERCENT;
  if (!isSecondClient()) {
    MachineSettings& machine = MachineSettings::instance();
    // simpleMode must be cleared before the switches are reset below: it is one value for the
    // machine, so the record of a fresh ModSettings would otherwise carry its present state.
    machine.hideNotch = machine.simpleMode = false;
  }
  // A fresh object holds the usual values. Passing them through a record resets just the fields of
  // eachSwitch and leaves errands, lists and fighting switches alone.
  ModSettings usual;
  readRecord(recordOf(usual, eachSwitch), *this, eachSwitch);
  saveSettings();
  saveSwitches();
}

void ModSettings::startUp() {
  loadSettings();
  // Loading comes first, as this passes the stored rate through the range check: a stored 500
  // becomes 60. Nothing is saved here.
  applyTargetFps(std::to_string(targetFps), false);
  if (isSecondClient()) return;
  engine::setGameSpeed(1);
  MusicPlayer::instance().loadMusicList();
}

void ModSettings::setActive(bool on) {
  automationActive = on;
  if (!on) return;
  const std::string character = Char::getOwnChar().uniqueId();
  // exchange stores the new id and gives back the old one, so one comparison both detects and
  // remembers a change. Going inactive returns earlier and keeps the id: when the same character
  // comes back, its errands go on.
  if (std::exchange(activeChar_, character) != character) dropErrands();
}

// Another character plays: what the last one was told to do must neither move it nor cost it anything.
void ModSettings::dropErrands() {
  if (TravelController::instance().travelActive) TravelController::instance().stopTravel();
  AutoPlaySettings::instance().stayHere();
  // Assigns only the Errands part of this object, so the other settings survive. It also clears
  // autoWheel and autoCrystallize, which ends their loops.
  static_cast<Errands&>(*this) = {};
  ModActions::instance() = {};
}

void ModSettings::applyTargetFps(std::string_view text, bool save) {
  const int value = parseInt(text).value_or(0);
  // Out of range means the usual rate, not the nearest limit: 144 stays 144, while 20 and 300 both
  // become 60.
  targetFps = value >= 30 && value <= 240 ? value : USUAL_FPS;
  // Both clients have one frame rate. The second one changes it only when the player says so.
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
  // The fallback is -1 because 0 is a valid speed here; text that is no number must fall outside
  // the range to be refused.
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
  // The worker counts down its own number, while autoBuyCount keeps the full one for the message
  // at the end.
  ModWorkers::instance().resetBuyCount(value);
  notify("Tự động mua " + std::to_string(value) + " " + ItemUse::nameOf(item));
}
