/*
 * XORs each byte with a repeating key and writes hex pairs joined by "-". XOR undoes itself, so
 * reading back needs the same key, and an empty key would mean a remainder by zero. "A" (41) with
 * key "B" (42) gives "03".
 */
#include "base/text_scrambler.h"

#include <charconv>

#include "base/process.h"

std::string TextScrambler::scramble(std::string_view text, std::string_view key) {
  constexpr std::string_view digits = "0123456789ABCDEF";
  std::string result;
  for (size_t i = 0; i < text.size(); i++) {
    const auto byte = static_cast<uint8_t>(text[i] ^ key[i % key.size()]);
    if (i > 0) result += '-';
    result += {digits[byte >> 4], digits[byte & 15]};
  }
  return result;
}

std::string TextScrambler::unscramble(std::string_view scrambled, std::string_view key) {
  std::string digits;
  for (char c : scrambled) {
    if (c != '-') digits += c;
  }
  std::string text;
  for (size_t i = 0; i + 1 < digits.size(); i += 2) {
    int byte = 0;
    const char* end = digits.data() + i + 2;
    // Parsing stops early at anything but a hex digit, and one bad pair empties the whole result.
    if (std::from_chars(digits.data() + i, end, byte, 16).ptr != end) return {};
    text += static_cast<char>(byte ^ key[text.size() % key.size()]);
  }
  return text;
}

void TextScrambler::flipLowBits(Bytes& picture) {
  if (!MachineSettings::instance().resourceBitFlip) return;
  // The first sixth stays as it is: of 600 bytes, those from 100 on are flipped.
  for (size_t i = picture.size() / 6; i < picture.size(); i++) picture[i] ^= 1;
}
