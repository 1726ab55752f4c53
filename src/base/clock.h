#pragma once

#include <cstdint>
#include <string>

// Time, and short texts of times and amounts.
class Clock {
 public:
  struct Shared {
    bool debugLog = false;   // the logs of DebugLog and LogWrapper speak only while it is on
    int clientType = 4;      // platform code, 1 to 7; kept in the record "clienttype"
    std::string adPublicId;  // told by the server
    std::string clientNote;  // when set, the server is told once
  };
  static Shared& shared();

  static int64_t currentTimeMillis();  // since 1970; never set back, counts sleep
  static bool hasElapsed(int64_t start, int64_t wait) { return currentTimeMillis() - start > wait; }
  // What is left of `seconds` since `start`: "125" alone, "3d12h" in the long form, "3d" in the short one.
  static std::string formatTimeLeft(int64_t start, int64_t seconds, bool secondsOnly, bool shortForm);

  static std::string formatShort(int64_t value);    // 1,5k  12,3m  2,5b
  static std::string formatGrouped(int32_t value);  // -1.234.567
};
