#pragma once

#include <string>

#include "base/client.h"

// Does what the player types in the chat bar: the words of the switches (switches.cpp), and those with a
// value.
class ModController {
 public:
  static ModController& instance() { return perClient<ModController>(); }

  // True when the line was a command; it is trimmed and in lower case.
  bool performWord(const std::string& line);
  std::string help() const;  // a line for each of these words
  void showHelp() const;     // with that of the keys, in place of the panel's notices
};
