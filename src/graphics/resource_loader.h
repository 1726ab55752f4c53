#pragma once

#include <memory>
#include <string>

#include "base/data_reader.h"

class ResourceLoader {
 public:
  // A packaged data file by its path below the resources; null when it is missing.
  static std::unique_ptr<DataReader> open(const std::string& path);
};
