/*
 * Logs a failure once for each place and client, so a repeated failure doesn't fill the log;
 * without a current client nothing is logged.
 */
#include "core/guarded.h"

#include <set>
#include <string>

#include "core/client.h"
#include "engine/platform.h"

namespace {
struct ReportedPlaces {
  std::set<std::string, std::less<>> names;
};
}  // namespace

void reportFailure(std::string_view place, std::string_view what) {
  if (!Client::hasCurrent()) return;
  if (!perClient<ReportedPlaces>().names.emplace(place).second) return;
  engine::logError("Error in " + std::string(place) + ": " + std::string(what));
}
