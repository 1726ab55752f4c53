#include "texts/amounts.h"

#include <utility>

#include "texts/text_table.h"

std::string shortMoney(int64_t amount) {
  if (amount < 1'000'000) return std::to_string(amount);
  const bool billions = amount >= 1'000'000'000;
  const int64_t unit = billions ? 1'000'000'000 : 1'000'000;
  const auto& words = TextTable::getInstance();
  const int64_t tenth = amount % unit / (unit / 10);
  return std::to_string(amount / unit) + (tenth > 0 ? "," + std::to_string(tenth) : "") +
         (billions ? words.unitBillion : words.unitMillion);
}

std::string fineMoney(int64_t amount) {
  if (amount < 10'000) return std::to_string(amount);
  const auto& words = TextTable::getInstance();
  const auto [unit, word] = amount >= 1'000'000'000 ? std::pair{int64_t{1'000'000'000}, words.unitBillion}
                            : amount >= 1'000'000   ? std::pair{int64_t{1'000'000}, words.unitMillion}
                                                    : std::pair{int64_t{1000}, std::string("k")};
  const int64_t hundredths = amount % unit / (unit / 100);
  std::string text = std::to_string(amount / unit);
  if (hundredths > 0) text += hundredths < 10 ? ",0" : ",";
  if (hundredths > 0) text += std::to_string(hundredths % 10 == 0 ? hundredths / 10 : hundredths);
  return text + word;
}
