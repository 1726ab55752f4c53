#pragma once

#include <string_view>

// Game keys: characters are their character codes, special keys are negative.
enum GameKey {
  KEY_UP = -1,
  KEY_DOWN = -2,
  KEY_LEFT = -3,
  KEY_RIGHT = -4,
  KEY_FIRE = -5,
  KEY_LEFT_SOFT = -6,
  KEY_RIGHT_SOFT = -7,
  KEY_CLEAR = -8,
  KEY_F1 = -21,  // left soft key of a keyboard
  KEY_F2 = -22,  // right soft key of a keyboard
  KEY_F3 = -23,
  KEY_EQUALS = -25,
  KEY_TAB = -26,
  KEY_UP_2 = -38,  // as phone keypads send them
  KEY_DOWN_2 = -39,
};

struct KeyMap {
  // The game key of a keyboard key by its name (engine/input.h); 0 when it has none.
  static int map(std::string_view key);
  // The slot that a game key sets (KeyCodes); -1 when it has none.
  static int slotOf(int gameKey);
};
