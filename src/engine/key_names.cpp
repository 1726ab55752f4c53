/*
 * Translates SDL key codes into the game's key names and tells whether a name is one of them.
 * keyName tries the digit row first, then the table of named keys, plain characters and function
 * keys. isKeyName accepts what these steps can give.
 */
#include "engine/key_names.h"

#include <SDL.h>

#include <algorithm>
#include <cctype>
#include <map>

namespace engine {

namespace {
const std::map<int, std::string>& namedKeys() {
  // clang-format off
  static const std::map<int, std::string> names = {
      {SDLK_RETURN, "return"},   {SDLK_KP_ENTER, "return"},  {SDLK_ESCAPE, "escape"}, {SDLK_BACKSPACE, "backspace"},
      {SDLK_DELETE, "delete"},   {SDLK_TAB, "tab"},          {SDLK_SPACE, "space"},   {SDLK_UP, "up"},
      {SDLK_DOWN, "down"},       {SDLK_LEFT, "left"},        {SDLK_RIGHT, "right"},   {SDLK_HOME, "home"},
      {SDLK_END, "end"},         {SDLK_PAGEUP, "pageup"},    {SDLK_PAGEDOWN, "pagedown"}, {SDLK_AC_BACK, "back"},
      {SDLK_LSHIFT, "shift"},    {SDLK_RSHIFT, "shift"},     {SDLK_LCTRL, "control"}, {SDLK_RCTRL, "control"},
  };
  // clang-format on
  return names;
}
}  // namespace

std::string keyName(int sdlKey, int scancode) {
  // Comes first, since on some keyboards these keys write other signs. The scancodes run from 1 to
  // 9 and then 0, so the tenth gives 10 % 10 = 0.
  if (scancode >= SDL_SCANCODE_1 && scancode <= SDL_SCANCODE_0) {
    return std::to_string((scancode - SDL_SCANCODE_1 + 1) % 10);
  }
  if (const auto found = namedKeys().find(sdlKey); found != namedKeys().end()) return found->second;
  // Space and delete lie outside this range and have been found in the table.
  if (sdlKey > ' ' && sdlKey < 0x7F) return std::string(1, static_cast<char>(sdlKey));
  if (sdlKey >= SDLK_F1 && sdlKey <= SDLK_F12) return "f" + std::to_string(sdlKey - SDLK_F1 + 1);
  return "";
}

bool isKeyName(const std::string& name) {
  // SDL's codes for letters are those of the small ones, so "A" names no key.
  if (name.size() == 1)
    return name[0] > ' ' && name[0] < 0x7F && !std::isupper(static_cast<unsigned char>(name[0]));
  for (int key = SDLK_F1; key <= SDLK_F12; key++) {
    if (keyName(key) == name) return true;
  }
  return std::ranges::any_of(namedKeys(), [&](const auto& key) { return key.second == name; });
}

}  // namespace engine
