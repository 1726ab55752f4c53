#pragma once

#include <string>

namespace engine {

// Keys by name: "a" to "z", "0" to "9", "return", "escape", "backspace", "delete", "tab", "space", "up",
// "down", "left", "right", "home", "end", "pageup", "pagedown", "f1" to "f12", "back", "-", "=", and so on.
struct InputEvent {
  enum class Kind { keyDown, keyUp, text, pointerDown, pointerMove, pointerUp, wheel, paste };
  Kind kind;
  std::string key;   // keyDown, keyUp
  std::string text;  // text: the typed characters; paste: the clipboard
  bool control = false, shift = false, repeated = false;
  int x = 0, y = 0;  // device pixels
  int button = 0;    // 0 left, 1 right
  int wheel = 0;     // lines, up is positive
};

}  // namespace engine
