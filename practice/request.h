#pragma once

#include <cstdint>
#include <map>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/bytes.h"
#include "net/request_command.h"

namespace practice {

// A request that does not have the fields it must have; the message names the request and the field.
class MalformedRequest : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

// A request from a client, read whole, its fields by name.
struct Request {
  std::string name;
  std::map<std::string, std::vector<int64_t>> numbers;  // a repeated field has many values
  std::map<std::string, std::vector<std::string>> texts;

  bool has(const std::string& field) const { return numbers.count(field) || texts.count(field); }
  // The field's only (or first) value.
  int64_t number(const std::string& field) const { return numbers.at(field).at(0); }
  int64_t number(const std::string& field, int64_t missing) const {
    return has(field) ? number(field) : missing;
  }
  const std::string& text(const std::string& field) const { return texts.at(field).at(0); }

  std::string toString() const;  // one line for logs
};

// One request that clients send. `fields` is what its payload must be, to the last byte:
//   b s i l z u    a byte, 16, 32 or 64 bits, a yes or no (1 or 0), a text; then the field's name
//   b kind 0..1    the values that are allowed
//   n*( ... )      the group as often as the number before it in the field `n` says
//   rest>1( ... )  the group for as long as more than that many bytes are left
//   kind=1( ... )  the group only when the field has this value (kind!1: any other; kind<2: a lower one)
//   rest( ... )    the group when anything is left
struct RequestForm {
  static constexpr int NONE = 1000;  // the command has no sub-command
  RequestCommand command;
  int subCommand;  // the first byte of the payload; a row with NONE takes the values without a row
  const char* name;
  const char* fields;
};
const std::vector<RequestForm>& requestForms();

// Reads a payload strictly; throws MalformedRequest.
Request readRequest(RequestCommand command, ByteView payload);

}  // namespace practice
