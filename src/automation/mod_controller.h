#pragma once

#include <string>

#include "base/client.h"

// Does what the player types in the chat bar.
class ModController {
 public:
  static ModController& getInstance() { return perClient<ModController>(); }

  // True when the line was a command; it is trimmed and in lower case.
  bool Chat(const std::string& line);
};
