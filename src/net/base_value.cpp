/*
 * Adds up the price of several increases in closed form; the critical value has a table instead.
 */
#include "net/base_value.h"

#include <algorithm>
#include <array>

static constexpr std::array<int64_t, 14> CRITICAL_PRICES = {
    50'000'000,      250'000'000,     1'250'000'000,   5'000'000'000,  15'000'000'000,
    30'000'000'000,  45'000'000'000,  60'000'000'000,  75'000'000'000, 90'000'000'000,
    110'000'000'000, 130'000'000'000, 150'000'000'000, 170'000'000'000};

int64_t BaseValue::price(int value, int64_t base, int times, int damageFactor) {
  // The sum 0 + 1 + ... + (times - 1): three increases of HP from 100 cost 1100 + 1120 + 1140 =
  // 3360.
  const int64_t steps = int64_t{times} * (times - 1) / 2;
  switch (value) {
    case HP:
    case KI:
      return times * (base + 1000) + steps * gain(value);
    case DAMAGE:
      return (times * base + steps) * damageFactor;
    case ARMOUR:
      return (times * (base + 5) + steps) * 100'000;
    default:
      return CRITICAL_PRICES[std::clamp<int64_t>(base, 0, CRITICAL_PRICES.size() - 1)];
  }
}
