#pragma once

#include <stdexcept>

// Data from outside (a message, a record, a file) that cannot be what it claims to be.
// Ends that one message, record or picture and nothing else.
class BadInput : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};
