/*
 * Reads byte blocks that follow their length and turns numbers into short texts for amounts, dates
 * and durations. The time formats change their units at the same two points: at 3660 seconds from
 * minutes to hours, and at 25 hours from hours to days, so the smaller unit is at least 1 at each
 * change.
 */
#include "base/text_util.h"

#include <algorithm>
#include <chrono>

#include "base/bad_input.h"
#include "base/byte_reader.h"
#include "base/log_wrapper.h"

namespace {

std::string padded(int64_t number) { return (number < 10 ? "0" : "") + std::to_string(number); }

// From an hour and a minute on, two texts agree.
std::string hoursOrDays(int64_t seconds) {
  // 90000 seconds are 25 hours: 89999 gives "24h59'", 90000 gives "1d1h".
  if (seconds < 90000) return std::to_string(seconds / 3600) + "h" + std::to_string(seconds / 60 % 60) + "'";
  return std::to_string(seconds / 86400) + "d" + std::to_string(seconds / 3600 % 24) + "h";
}

// A second unit is left out when there is none of it.
std::string twoUnits(int64_t first, char unit, int64_t second, char secondUnit) {
  std::string text = std::to_string(first) + unit;
  if (second >= 1) text += std::to_string(second) + secondUnit;
  return text;
}

}  // namespace

std::optional<Bytes> TextUtil::readBytes(ByteReader& in) {
  try {
    const int32_t length = in.readInt();
    // The four length bytes are used up even when the block is refused. A negative length ends
    // here too, without an exception.
    if (length > 1) return in.readBytes(in.checkedCount(length, 1));
  } catch (const BadInput&) {
  }
  return std::nullopt;
}

std::optional<Bytes> TextUtil::readBytesLogged(ByteReader& in) {
  try {
    return in.readBytes(in.checkedCount(in.readInt(), 1));
  } catch (const BadInput&) {
    LogWrapper::error("LOI DOC readByteArray dos  TORVANUTIL");
    return std::nullopt;
  }
}

std::string TextUtil::groupDigits(std::string_view digits) {
  const bool negative = digits.starts_with('-');
  // The sign goes first, as it would count as a digit and turn "-123" into "-.123".
  if (negative) digits.remove_prefix(1);
  std::string text = negative ? "-" : "";
  for (size_t i = 0; i < digits.size(); i++) {
    // A dot comes wherever the number of digits left is a multiple of 3: in "1234567" before the 2
    // and the 5.
    if (i > 0 && (digits.size() - i) % 3 == 0) text += '.';
    text += digits[i];
  }
  return text;
}

std::string TextUtil::formatGrouped(int64_t value) {
  return value < -999 ? std::string() : groupDigits(std::to_string(value));
}

std::string TextUtil::formatShortAmount(int64_t value) {
  // Negative values of any size also leave here, written in full.
  if (value < 1000) return std::to_string(value);
  const auto [unit, letter] = value >= 1'000'000'000 ? std::pair{int64_t{1'000'000'000}, 'B'}
                              : value >= 1'000'000   ? std::pair{int64_t{1'000'000}, 'M'}
                                                     : std::pair{int64_t{1000}, 'K'};
  // Rounds to the nearest tenth: 1550 gives 10 + (5500 + 500) / 1000 = 16, shown as "1.6K". Whole
  // units are split off before multiplying by ten, so that large values don't overflow.
  const int64_t tenths = value / unit * 10 + (value % unit * 10 + unit / 2) / unit;
  return std::to_string(tenths / 10) + "." + std::to_string(tenths % 10) + letter;
}

std::string TextUtil::formatDayHour(int64_t seconds) {
  using namespace std::chrono;
  const sys_seconds time{std::chrono::seconds(seconds)};
  // The day is that of UTC, without a shift to local time, unlike in formatClock.
  const year_month_day date(floor<days>(time));
  const auto hour = floor<hours>(time - floor<days>(time)).count();
  return std::to_string(unsigned(date.day())) + "/" + std::to_string(unsigned(date.month())) + "/" +
         std::to_string(int(date.year())) + " " + std::to_string(hour) + "h";
}

std::string TextUtil::formatClock(int64_t millis) {
  constexpr int64_t hour = 3'600'000, day = 24 * hour;
  // Shifts to UTC+7, so 0 gives "7h0m". Adding a day and taking the remainder again keeps times
  // before 1970 from going negative.
  const int64_t ofDay = ((millis + 7 * hour) % day + day) % day;
  return std::to_string(ofDay / hour) + "h" + std::to_string(ofDay % hour / 60000) + "m";
}

std::string TextUtil::formatCountdown(int seconds) {
  seconds = std::max(0, seconds);
  // Minutes run past the hour: 3659 gives "60:59", and 3660 gives "1h1'".
  return seconds < 3660 ? padded(seconds / 60) + ":" + padded(seconds % 60) : hoursOrDays(seconds);
}

std::string TextUtil::formatMinutes(int64_t seconds) {
  return seconds < 3660 ? std::to_string(std::max<int64_t>(1, seconds / 60)) + "p" : hoursOrDays(seconds);
}

std::string TextUtil::formatDuration(int64_t seconds) {
  const int64_t minutes = seconds / 60;
  if (minutes == 0) return std::to_string(seconds % 60) + "s";
  if (seconds < 3660) return twoUnits(minutes, 'p', seconds % 60, 's');
  // 1500 minutes are the 25 hours of hoursOrDays: 1499 give "24h59p", 1500 give "1d1h".
  if (minutes < 1500) return twoUnits(minutes / 60, 'h', minutes % 60, 'p');
  return twoUnits(minutes / 1440, 'd', minutes / 60 % 24, 'h');
}
