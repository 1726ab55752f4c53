#pragma once

#include <string>
#include <string_view>

#include "engine/bytes.h"

// Keeps texts and pictures from being read plainly. No protection: whoever has the program can undo it.
class TextScrambler {
 public:
  static constexpr std::string_view KEY = "v";

  static std::string scramble(std::string_view text, std::string_view key = KEY);  // "4A-00-7F"
  // "" when it is none.
  static std::string unscramble(std::string_view scrambled, std::string_view key = KEY);
  // Undoes the flipped bits of a picture from the server, where the settings say that it flips them.
  static void flipLowBits(Bytes& picture);
};
