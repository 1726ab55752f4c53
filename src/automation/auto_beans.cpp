/*
 * Makes the player's character eat beans by itself, and takes the settings for that from typed
 * text. One step looks at the player's own state and a timer, the other at the disciple's state;
 * both end in the same call on the player's character.
 */
#include <string>

#include "automation/mod_actions.h"
#include "automation/mod_settings.h"
#include "automation/mod_workers.h"
#include "automation/numbers.h"
#include "net/requests/request_service.h"
#include "world/char/own_char.h"
#include "world/talk/notice.h"

// Rounds the limit down: 50 percent of 199 gives 99, so 98 is below and 99 isn't. The 64-bit
// parameters keep the product from overflowing for int values.
static bool isBelow(int64_t value, int64_t whole, int percent) { return value < whole * percent / 100; }

void ModWorkers::playerBeanStep() {
  const ModSettings& settings = ModSettings::instance();
  const OwnChar& own = Char::getOwnChar();
  // An interval of 0 turns the timer off. The 64-bit factor matters for long intervals, whose
  // milliseconds would not fit an int.
  const bool isTime =
      settings.beanInterval > 0 && takeTurn(periodicBeanAt_, int64_t{1000} * settings.beanInterval);
  const bool isWeak = !own.isDead() && (isBelow(own.hp, own.maxHp, settings.beanHpPercent) ||
                                        isBelow(own.mp, own.maxMp, settings.beanMpPercent));
  if (isTime || isWeak) Char::getOwnChar().eatBeanByItself();
}

void ModWorkers::discipleBeanStep() {
  constexpr int weak = 30;
  ModSettings& settings = ModSettings::instance();
  if (!Char::getOwnChar().hasDisciple) {
    // Switched off here, so the notice isn't repeated at each step.
    settings.beanForDisciple = false;
    return notify("Bạn không có đệ tử");
  }
  if (!settings.discipleInfo) RequestService::instance().requestPetInfo();
  const Char& disciple = Char::getCompanion();
  // Stamina exactly at the limit already counts as weak, 30 of 100 for instance, while hp and mp
  // must lie below it.
  const bool isWeak = disciple.stamina <= disciple.staminaMax * weak / 100 ||
                      isBelow(disciple.hp, disciple.maxHp, weak) ||
                      isBelow(disciple.mp, disciple.maxMp, weak);
  if (disciple.hp > 0 && isWeak) Char::getOwnChar().eatBeanByItself();
}

void ModActions::setBeanPercent(std::string_view text, bool forMp) {
  ModSettings& settings = ModSettings::instance();
  // Unreadable text becomes 0 and so fails the range check below.
  const int value = parseInt(text).value_or(0);
  if (value < 1 || value > 100) return notify("Chỉ nhập số từ 1 đến 100");
  (forMp ? settings.beanMpPercent : settings.beanHpPercent) = value;
  notify(std::string("Ăn đậu khi ") + (forMp ? "MP" : "HP") + " dưới " + std::to_string(value) + "%");
  settings.saveSettings();
}

void ModActions::setBeanInterval(std::string_view text) {
  // Here 0 is a valid entry, so unreadable text becomes -1 instead.
  const int value = parseInt(text).value_or(-1);
  if (value < 0) return notify("Chỉ nhập số lớn hơn 1");
  ModSettings::instance().beanInterval = value;
  notify(beanIntervalText());
}

std::string ModActions::beanIntervalText() {
  return "Ăn đậu mỗi " + std::to_string(ModSettings::instance().beanInterval) + " giây";
}
