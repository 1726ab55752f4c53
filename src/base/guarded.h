#pragma once

#include <exception>
#include <string_view>

// Writes one line for each place, and only while the debug switch is on.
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
