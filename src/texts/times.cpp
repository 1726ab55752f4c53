/*
 * Turns points in time and spans into short texts. Points are shifted by the fixed zone offset and
 * then split as if they were UTC, so the device's own zone plays no part. Spans show at most two
 * units and change to larger ones at 61 minutes and at 25 hours.
 */
#include "texts/times.h"

#include <algorithm>
#include <chrono>

namespace {

constexpr std::chrono::hours TIME_ZONE{7};  // of Vietnam

std::string padded(int seconds) { return (seconds < 10 ? "0" : "") + std::to_string(seconds); }

// A second unit is left out when there is none of it.
std::string twoUnits(int64_t first, char unit, int64_t second, char secondUnit) {
  std::string text = std::to_string(first) + unit;
  if (second >= 1) text += std::to_string(second) + secondUnit;
  return text;
}

}  // namespace

std::string dayText(int64_t seconds) {
  using namespace std::chrono;
  // With the shift, second 0 reads 1/1/1970 7h.
  const sys_seconds time{std::chrono::seconds(seconds) + TIME_ZONE};
  const year_month_day date(floor<days>(time));
  const auto hour = floor<hours>(time - floor<days>(time)).count();
  return std::to_string(unsigned(date.day())) + "/" + std::to_string(unsigned(date.month())) + "/" +
         std::to_string(int(date.year())) + " " + std::to_string(hour) + "h";
}

std::string clockText(int64_t millis) {
  using namespace std::chrono;
  const milliseconds time = milliseconds(millis) + TIME_ZONE;
  const hh_mm_ss ofDay(time - floor<days>(time));
  return std::to_string(ofDay.hours().count()) + "h" + std::to_string(ofDay.minutes().count()) + "m";
}

std::string remainingText(int seconds) {
  // A time that has run out shows 00:00 instead of negative digits.
  seconds = std::max(0, seconds);
  // The limit is 61 minutes, so 3659 is still 60:59 and 3660 becomes 1h1'.
  if (seconds < 3660) return padded(seconds / 60) + ":" + padded(seconds % 60);
  // 90000 seconds are 25 hours: 89999 gives 24h59', the next second 1d1h.
  if (seconds < 90000) return std::to_string(seconds / 3600) + "h" + std::to_string(seconds / 60 % 60) + "'";
  return std::to_string(seconds / 86400) + "d" + std::to_string(seconds / 3600 % 24) + "h";
}

std::string durationText(int64_t seconds) {
  const int64_t minutes = seconds / 60;
  if (minutes == 0) return std::to_string(seconds % 60) + "s";
  if (seconds < 3660) return twoUnits(minutes, 'p', seconds % 60, 's');
  // 1500 minutes are the same 25 hours, so the day form starts at 1d1h.
  if (minutes < 1500) return twoUnits(minutes / 60, 'h', minutes % 60, 'p');
  return twoUnits(minutes / 1440, 'd', minutes / 60 % 24, 'h');
}
