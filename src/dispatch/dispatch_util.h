#pragma once

#include <string>

#include "base/client.h"

class Menu;

// What several handlers need.

// A line for the player, told by the floating face.
void tellPlayer(const std::string& text);

// What the server lets the player choose from takes the place of an open menu.
Menu& emptyMenu();

// Whether a character is in the world, though another screen may stand over that.
bool isPlaying();

// The first client keeps the songs, the picture settings and a copy of downloads for the second.
inline bool isLeadingClient() { return !Client::current().isSecond(); }
