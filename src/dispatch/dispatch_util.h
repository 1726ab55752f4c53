#pragma once

#include <string>

#include "base/client.h"

class PanelScreen;

// What several handlers need.

// A line for the player, told by the floating face.
void tellPlayer(const std::string& text);

// The first client keeps the songs, the picture settings and a copy of downloads for the second.
inline bool isLeadingClient() { return !Client::current().isSecond(); }
