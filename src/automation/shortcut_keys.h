#pragma once

// The letter keys of the automation: those of its menu, its jumps and its actions, and those of the switches
// (switches.cpp). False for a key that does nothing.
bool pressShortcutKey(int character);
