#pragma once

#include <string>

namespace engine {

// Keys by name: "a" to "z", "0" to "9", "return", "escape", "backspace", "delete", "tab", "space", "up",
// "down", "left", "right", "home", "end", "pageup", "pagedown", "f1" to "f12", "back", "-", "=", and so on.
struct InputEvent {
  enum class Kind { keyDown, keyUp, text, composing, pointerDown, pointerMove, pointerUp, wheel, paste };
  Kind kind;
  std::string key;  // keyDown, keyUp
  // keyDown: what the key writes; text: what an input method or the keyboard of a phone does; composing: its
  // word so far, in place of the one before; paste: the clipboard.
  std::string text;
  bool control = false, shift = false, repeated = false;
  int x = 0, y = 0;  // device pixels
  int button = 0;    // 0 left, 1 right
  int wheel = 0;     // lines, up is positive

  // Somebody has pressed or written something just now.
  bool isPress() const {
    const bool writes = kind == Kind::keyDown || kind == Kind::text || kind == Kind::composing;
    return kind == Kind::pointerDown || kind == Kind::paste || (writes && !isModifier());
  }
  bool isModifier() const { return text.empty() && (key.empty() || key == "shift" || key == "control"); }
};

}  // namespace engine
