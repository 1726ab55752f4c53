/*
 * Writes numbers in full with dots, or shortened with a unit letter or word. The short forms work
 * in integers: they choose the largest unit that fits, then derive one or two decimals from the
 * remainder. shortPoints rounds, while the others cut off, so they do not show more than there is.
 */
#include "texts/amounts.h"

#include <utility>

#include "texts/text_table.h"

std::string grouped(int64_t value) {
  std::string text = std::to_string(value);
  const size_t first = value < 0 ? 1 : 0;
  // Walks from the right in steps of three: 1234567 becomes 1234.567, then 1.234.567. Counting
  // from first keeps a dot from landing behind the minus sign, as in -123.
  for (size_t at = text.size(); at > first + 3;) text.insert(at -= 3, ".");
  return text;
}

std::string groupedPoints(int64_t points) { return points < -999 ? std::string() : grouped(points); }

std::string shortPoints(int64_t value) {
  if (value < 1000) return std::to_string(value);
  const auto [unit, letter] = value >= 1'000'000'000 ? std::pair{int64_t{1'000'000'000}, 'B'}
                              : value >= 1'000'000   ? std::pair{int64_t{1'000'000}, 'M'}
                                                     : std::pair{int64_t{1000}, 'K'};
  // Half a unit is added for rounding: 1550 gives 10 + (5500 + 500) / 1000 = 16, shown as 1.6K.
  const int64_t tenths = value / unit * 10 + (value % unit * 10 + unit / 2) / unit;
  return std::to_string(tenths / 10) + "." + std::to_string(tenths % 10) + letter;
}

std::string shortAmount(int64_t value) {
  // Negated as unsigned, because the smallest int64_t has no positive counterpart.
  const uint64_t size = value < 0 ? -static_cast<uint64_t>(value) : value;
  if (size <= 999) return std::to_string(value);
  const auto [unit, letter] = size >= 1'000'000'000 ? std::pair{uint64_t{1'000'000'000}, 'b'}
                              : size >= 1'000'000   ? std::pair{uint64_t{1'000'000}, 'm'}
                                                    : std::pair{uint64_t{1000}, 'k'};
  // Cut, not rounded: 1999 leaves 999 / 10 = 99 and reads 1,99k.
  const int hundredths = static_cast<int>(size % unit / (unit / 100));
  std::string text = (value < 0 ? "-" : "") + std::to_string(size / unit);
  // 1050 gives 5 and needs the zero of 1,05k; 1500 gives 50 and is cut to 1,5k.
  if (hundredths % 10 != 0) {
    text += std::string(hundredths < 10 ? ",0" : ",") + std::to_string(hundredths);
  } else if (hundredths != 0) {
    text += "," + std::to_string(hundredths / 10);
  }
  return text + letter;
}

std::string shortMoney(int64_t amount) {
  // Negative amounts also end here and are written in full.
  if (amount < 1'000'000) return std::to_string(amount);
  const bool billions = amount >= 1'000'000'000;
  const int64_t unit = billions ? 1'000'000'000 : 1'000'000;
  const auto& words = TextTable::instance();
  // Cut to one digit: 1990000 leaves 990000 / 100000 = 9. A zero is left out with its comma.
  const int64_t tenth = amount % unit / (unit / 10);
  return std::to_string(amount / unit) + (tenth > 0 ? "," + std::to_string(tenth) : "") +
         (billions ? words.unitBillion : words.unitMillion);
}

std::string fineMoney(int64_t amount) {
  if (amount < 10'000) return std::to_string(amount);
  const auto& words = TextTable::instance();
  const auto [unit, word] = amount >= 1'000'000'000 ? std::pair{int64_t{1'000'000'000}, words.unitBillion}
                            : amount >= 1'000'000   ? std::pair{int64_t{1'000'000}, words.unitMillion}
                                                    : std::pair{int64_t{1000}, std::string("k")};
  const int64_t hundredths = amount % unit / (unit / 100);
  std::string text = std::to_string(amount / unit);
  // 12050 gives 5 and becomes 12,05k; 12500 gives 50, which the next line shortens to 12,5k.
  if (hundredths > 0) text += hundredths < 10 ? ",0" : ",";
  if (hundredths > 0) text += std::to_string(hundredths % 10 == 0 ? hundredths / 10 : hundredths);
  return text + word;
}
