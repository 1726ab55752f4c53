#include "base/clock.h"

#include "base/client.h"
#include "base/text_util.h"
#include "engine/platform.h"

namespace {

// Number and unit, padded to two digits behind another one.
std::string padded(int64_t number) { return (number < 10 ? "0" : "") + std::to_string(number); }

std::string longForm(int64_t days, int64_t hours, int64_t minutes, int64_t seconds) {
  if (days > 0) return std::to_string(days) + "d" + (hours > 0 ? padded(hours) + "h" : "");
  if (hours > 0) return std::to_string(hours) + "h" + (minutes > 0 ? padded(minutes) + "m" : "");
  if (minutes > 0) return std::to_string(minutes) + "m" + padded(seconds);
  return padded(seconds);
}

std::string shortForm(int64_t days, int64_t hours, int64_t minutes, int64_t seconds) {
  if (days > 0) return std::to_string(days) + "d";
  if (hours > 0) return std::to_string(hours) + "h";
  if (minutes > 0) return std::to_string(minutes) + "m";
  return std::to_string(seconds) + "s";
}

}  // namespace

Clock::Shared& Clock::shared() { return perClient<Shared>(); }

int64_t Clock::currentTimeMillis() { return engine::epochMillis(); }

std::string Clock::formatTimeLeft(int64_t start, int64_t seconds, bool secondsOnly, bool isShort) {
  const int64_t left = (start + seconds * 1000 - currentTimeMillis()) / 1000;
  if (left < 1) return {};
  if (secondsOnly) return std::to_string(left);
  const auto form = isShort ? shortForm : longForm;
  return form(left / 86400, left % 86400 / 3600, left % 3600 / 60, left % 60);
}

std::string Clock::formatShort(int64_t value) {
  const uint64_t size = value < 0 ? -static_cast<uint64_t>(value) : value;
  if (size <= 999) return std::to_string(value);
  const auto [unit, letter] = size >= 1'000'000'000 ? std::pair{uint64_t{1'000'000'000}, 'b'}
                              : size >= 1'000'000   ? std::pair{uint64_t{1'000'000}, 'm'}
                                                    : std::pair{uint64_t{1000}, 'k'};
  const int hundredths = static_cast<int>(size % unit / (unit / 100));
  std::string text = (value < 0 ? "-" : "") + std::to_string(size / unit);
  if (hundredths % 10 != 0) {
    text += "," + padded(hundredths);
  } else if (hundredths != 0) {
    text += "," + std::to_string(hundredths / 10);
  }
  return text + letter;
}

std::string Clock::formatGrouped(int32_t value) { return TextUtil::groupDigits(std::to_string(value)); }
