#pragma once

#include <memory>
#include <optional>
#include <string>

#include "base/data_reader.h"
#include "engine/bytes.h"

// The packaged resources, by their path below the folder of all of them. Missing ones give nothing.
class ResourceLoader {
 public:
  static constexpr const char* FOLDER = "res";

  static std::optional<Bytes> read(const std::string& path);
  static std::unique_ptr<DataReader> open(const std::string& path);
};
