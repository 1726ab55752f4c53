#pragma once

#include "base/client.h"

// Chooses how many device pixels make a game pixel, and from that the size of the game's screen.
class DisplayScaler {
 public:
  static DisplayScaler& instance() { return perClient<DisplayScaler>(); }

  void chooseZoom();  // from GuiScale; the zoom then stays until the program ends
  int getWidth() const;
  int getHeight() const;
};
