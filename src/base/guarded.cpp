/*
 * Keeps and logs a place's first error; emplace refuses later ones, so a failure in each update
 * can't flood the log.
 */
#include "base/guarded.h"

#include "base/log_wrapper.h"

void reportFailure(std::string_view place, const std::exception& error) {
  if (!CaughtErrors::instance().byPlace.emplace(place, error.what()).second) return;
  LogWrapper::error("Error in " + std::string(place) + ": " + error.what());
}
