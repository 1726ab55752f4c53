#pragma once

#include <string_view>

// Diagnostics that appear only while `Clock::instance().debugLog` is on.
class DebugLog {
 public:
  static void log(std::string_view text);
  static void logError(std::string_view text);
  static bool isOn();  // never on a thread that works for no client
};
