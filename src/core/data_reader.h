#pragma once

#include <memory>
#include <string>

#include "net/session/byte_reader.h"

// Reads records and packaged resources; the fields have the same form as in a message.
class DataReader : public ByteReader {
 public:
  using ByteReader::ByteReader;

  // Over a packaged resource; null when it is missing.
  static std::unique_ptr<DataReader> openResource(const std::string& path);
};
