#include "base/guarded.h"

#include <set>
#include <string>

#include "base/client.h"
#include "base/clock.h"
#include "base/log_wrapper.h"

namespace {
struct ReportedPlaces {
  std::set<std::string, std::less<>> names;
};
}  // namespace

void reportFailure(std::string_view place, const std::exception& error) {
  if (!Clock::instance().debugLog) return;
  if (!perClient<ReportedPlaces>().names.emplace(place).second) return;
  LogWrapper::error("Error in " + std::string(place) + ": " + error.what());
}
