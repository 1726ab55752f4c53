/*
 * Reads what the server says and switches off automation that it has refused. Lines go first to
 * the running travel, then to the revival check and the lucky wheel; dialogs end automatic buying
 * and may end the raising of a value. Both paths change the shared ModSettings.
 */
#include "automation/server_words.h"

#include <utility>

#include "automation/item_use.h"
#include "automation/mod_actions.h"
#include "automation/mod_settings.h"
#include "automation/travel/travel_controller.h"
#include "engine/utf8.h"
#include "net/base_value.h"
#include "texts/mod_texts.h"
#include "world/char/own_char.h"
#include "world/talk/notice.h"

// Without gems the automatic revival would ask the server for ever.
static void hearAboutRevival(const std::string& text) {
  bool& isOn = ModSettings::instance().autoRevive;
  if (!isOn || !Char::getOwnChar().isDead() || toLower(text).find("không đủ ngọc") == text.npos) return;
  isOn = false;
  notify(std::string(ModTexts::AUTO_REVIVE) + ModTexts::state(isOn));
}

// What the server refuses once, it would refuse each time.
static void stopBuying() {
  // Taking the item also clears it, so a second dialog finds null and gives no second notice.
  const ItemPtr item = std::exchange(ModSettings::instance().autoBuyItem, nullptr);
  if (item) notify("Đã dừng mua " + ItemUse::nameOf(item));
}

std::string server_words::hearLine(const std::string& text) {
  TravelController::instance().onInfoText(text);
  hearAboutRevival(text);
  ModSettings& settings = ModSettings::instance();
  if (!settings.autoWheel) return text;
  const std::string lower = toLower(text);
  if (lower.find("hành trang đã đầy") != lower.npos) {
    settings.autoWheel = false;
    return "Hành trang đầy, đã tắt Auto VQMM (1)";
  }
  // A full chest only sets a flag and the line passes unchanged, whereas a full bag ends the wheel
  // and replaces the line.
  if (lower.find("rương") != lower.npos && lower.find("đã đầy") != lower.npos) {
    ModActions::instance().wheelChestFull = true;
  }
  return text;
}

void server_words::hearDialog(std::string_view text) {
  hearAboutRevival(std::string(text));
  stopBuying();
  ModSettings& settings = ModSettings::instance();
  const bool isRaising = settings.statRaiseIndex != -1;
  // While a value is being raised, an empty dialog counts as a refusal too; other words leave the
  // raising on.
  if (!isRaising || (!text.empty() && text != "Vui lòng mở giới hạn sức mạnh")) return;
  settings.statRaiseIndex = -1;
  settings.statRaiseTarget = 0;
  settings.statRaiseOwner = BaseValue::OF_PLAYER;
  notify("Chỉ số đã đạt tối đa");
}
