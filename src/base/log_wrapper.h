#pragma once

#include <string_view>

// Diagnostics that appear only while `Clock::instance().debugLog` is on.
class LogWrapper {
 public:
  static void trace(std::string_view text);  // under alternating marks, so that neighbours are told apart
  static void warning(std::string_view text);
  static void error(std::string_view text);
};
