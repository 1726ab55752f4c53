/*
 * Sends lines through DebugLog, with warnings and errors ending in the same error log.
 */
#include "base/log_wrapper.h"

#include <string>

#include "base/client.h"
#include "base/debug_log.h"

namespace {
struct LineCount {
  int value = 0;
};
}  // namespace

void LogWrapper::trace(std::string_view text) {
  // Comes before perClient, which needs a current client.
  if (!DebugLog::isOn()) return;
  // Alternates the prefix from line to line, beginning with ">>>--- ".
  const bool even = perClient<LineCount>().value++ % 2 == 0;
  DebugLog::log((even ? ">>>--- " : "***--- ") + std::string(text));
}

void LogWrapper::warning(std::string_view text) { DebugLog::logError(text); }

void LogWrapper::error(std::string_view text) { DebugLog::logError(text); }
