#include "engine/key_names.h"

#include <SDL.h>

#include <map>

namespace engine {

std::string keyName(int sdlKey) {
  static const std::map<int, std::string> names = {
      {SDLK_RETURN, "return"},   {SDLK_KP_ENTER, "return"},  {SDLK_ESCAPE, "escape"}, {SDLK_BACKSPACE, "backspace"},
      {SDLK_DELETE, "delete"},   {SDLK_TAB, "tab"},          {SDLK_SPACE, "space"},   {SDLK_UP, "up"},
      {SDLK_DOWN, "down"},       {SDLK_LEFT, "left"},        {SDLK_RIGHT, "right"},   {SDLK_HOME, "home"},
      {SDLK_END, "end"},         {SDLK_PAGEUP, "pageup"},    {SDLK_PAGEDOWN, "pagedown"}, {SDLK_AC_BACK, "back"},
      {SDLK_LSHIFT, "shift"},    {SDLK_RSHIFT, "shift"},     {SDLK_LCTRL, "control"}, {SDLK_RCTRL, "control"},
  };
  if (const auto found = names.find(sdlKey); found != names.end()) return found->second;
  if (sdlKey > ' ' && sdlKey < 0x7F) return std::string(1, static_cast<char>(sdlKey));
  if (sdlKey >= SDLK_F1 && sdlKey <= SDLK_F12) return "f" + std::to_string(sdlKey - SDLK_F1 + 1);
  return "";
}

}  // namespace engine
