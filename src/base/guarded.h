#pragma once

#include <exception>
#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "base/client.h"

// The errors that this client has survived: each place with its first one.
struct CaughtErrors {
  static CaughtErrors& instance() { return perClient<CaughtErrors>(); }
  std::map<std::string, std::string, std::less<>> byPlace;
};

// Notes the error, and logs the first one of each place.
void reportFailure(std::string_view place, const std::exception& error);

// Runs the function and survives its errors. False when there was one.
template <class Function>
bool guarded(std::string_view place, Function&& function) {
  try {
    function();
    return true;
  } catch (const std::exception& error) {
    reportFailure(place, error);
    return false;
  }
}
