/*
 * Passes text to the platform's log while isOn() holds. The current client is tested first,
 * because Clock::instance() needs one.
 */
#include "base/debug_log.h"

#include "base/client.h"
#include "base/clock.h"
#include "engine/platform.h"

bool DebugLog::isOn() { return Client::hasCurrent() && Clock::instance().debugLog; }

void DebugLog::log(std::string_view text) {
  if (isOn()) engine::log(std::string(text));
}

void DebugLog::logError(std::string_view text) {
  if (isOn()) engine::logError(std::string(text));
}
