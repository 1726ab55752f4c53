#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/bytes.h"

class ByteReader;

// Texts of times and amounts, and byte blocks behind a length.
class TextUtil {
 public:
  // A 32-bit length and that many bytes. Nothing for a length of 0 or 1, or when the data ends before.
  static std::optional<Bytes> readBytes(ByteReader& in);
  // The same, but 1 byte is a block too and a failure is logged.
  static std::optional<Bytes> readBytesLogged(ByteReader& in);

  static std::string groupDigits(std::string_view digits);  // 1.234.567
  static std::string formatGrouped(int64_t value);          // the same; empty below -999
  static std::string formatShortAmount(int64_t value);      // 1.5K

  static std::string formatDayHour(int64_t seconds);   // 5/1/2024 9h, from seconds since 1970
  static std::string formatClock(int64_t millis);      // 9h5m, from milliseconds since 1970
  static std::string formatCountdown(int seconds);     // 09:59  1h1'  1d1h
  static std::string formatMinutes(int64_t seconds);   // 5p  1h1'  1d1h; never below a minute
  static std::string formatDuration(int64_t seconds);  // 59s  1p1s  1h1p  1d1h
};
