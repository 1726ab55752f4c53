#pragma once

#include <stdexcept>
#include <string>

// Thrown by an operation that others call already but that does not exist yet.
class NotBuilt : public std::logic_error {
 public:
  explicit NotBuilt(const std::string& operation) : std::logic_error(operation + " is not built yet") {}
};
