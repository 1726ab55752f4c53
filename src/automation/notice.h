#pragma once

#include <string>

// Tells the player something through the floating face of the world.
void notify(const std::string& text);

// "[Bật]" or "[Tắt]", as menus and notices show a switch.
const char* switchText(bool on);
