#pragma once

#include <functional>
#include <string>

#include "base/process.h"

// Asks whoever can fetch a picture that isn't here. The program says once who that is.
struct MissingPictures {
  static MissingPictures& instance() { return perProcess<MissingPictures>(); }

  std::function<void(int id)> fetchSmall = [](int) {};
  std::function<void(const std::string& name)> fetchNamed = [](const std::string&) {};
};
