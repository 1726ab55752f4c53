#pragma once

#include <functional>
#include <string>

#include "base/process.h"

// Who tells the player something by the way. The program says once who that is.
struct Notices {
  static Notices& instance() { return perProcess<Notices>(); }

  std::function<void(const std::string& text)> show = [](const std::string&) {};
};

inline void notify(const std::string& text) { Notices::instance().show(text); }
