#pragma once

#include "base/client.h"

// The part of the screen that can be used, in device pixels.
struct GuiScale {
  static GuiScale& instance() { return perClient<GuiScale>(); }

  void init();  // measures the screen, without the notch when the player wishes so

  float width = 0, height = 0;
};
