#include "base/guarded.h"

#include <set>
#include <string>

#include "base/client.h"
#include "base/clock.h"
#include "base/log_wrapper.h"
#include "base/not_built.h"
#include "engine/platform.h"

namespace {
struct ReportedPlaces {
  std::set<std::string, std::less<>> names;
};
}  // namespace

void reportFailure(std::string_view place, const std::exception& error) {
  const bool isMissing = dynamic_cast<const NotBuilt*>(&error) != nullptr;
  if (!isMissing && !Clock::shared().debugLog) return;
  if (!perClient<ReportedPlaces>().names.emplace(place).second) return;
  const std::string line = "Error in " + std::string(place) + ": " + error.what();
  isMissing ? engine::logError(line) : LogWrapper::error(line);
}
