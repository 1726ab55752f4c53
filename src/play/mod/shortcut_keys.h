#pragma once

#include <string>

// The letter keys of the automation: those of its menu, its jumps, its actions and its switches. False for a
// key that does nothing.
bool pressShortcutKey(int character);

std::string shortcutHelp();  // a line for each of them
