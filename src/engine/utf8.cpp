/*
 * Decodes and encodes UTF-8 one character at a time, and builds counting, conversion and case
 * changes on that. The loops over UTF-8 text rely on nextCharacter moving forward by at least one
 * byte, even on broken input, so they end.
 */
#include "engine/utf8.h"

// `at` must lie inside the text. E1 BA A1 starts with 1, becomes 7A with the second byte and 1EA1
// with the third.
char32_t nextCharacter(std::string_view text, size_t& at) {
  const auto byte = [&](size_t i) { return static_cast<unsigned char>(text[i]); };
  const unsigned char first = byte(at);
  if (first < 0x80) return text[at++];
  // 80 to C1 can't begin a valid sequence and get length 1, which counts as broken below.
  const int length = first >= 0xF0 && first < 0xF5 ? 4 : first >= 0xE0 ? 3 : first >= 0xC2 ? 2 : 1;
  char32_t value = length == 4 ? first & 7 : length == 3 ? first & 15 : first & 31;
  bool good = length > 1 && first < 0xF5 && at + length <= text.size();
  for (int i = 1; good && i < length; i++) {
    good = (byte(at + i) & 0xC0) == 0x80;
    value = value << 6 | (byte(at + i) & 0x3F);
  }
  // Two-byte overlong forms are already excluded, since they would begin with C0 or C1.
  const bool overlong = (length == 3 && value < 0x800) || (length == 4 && value < 0x10000);
  if (!good || overlong || value > 0x10FFFF || (value >= 0xD800 && value < 0xE000)) {
    // Only one byte is skipped, so a good character right behind a broken start survives: E1 41
    // gives U+FFFD, then A.
    at++;
    return U'\uFFFD';
  }
  at += length;
  return value;
}

std::u32string toCharacters(std::string_view text) {
  std::u32string characters;
  // There are never more characters than bytes, so this is enough.
  characters.reserve(text.size());
  for (size_t at = 0; at < text.size();) characters += nextCharacter(text, at);
  return characters;
}

// The reverse of nextCharacter: 1EA1 splits into 1, 3A and 21, written as E1 BA A1.
void appendUtf8(std::string& text, char32_t c) {
  if (c < 0x80) {
    text += static_cast<char>(c);
  } else if (c < 0x800) {
    text += {static_cast<char>(0xC0 | c >> 6), static_cast<char>(0x80 | (c & 63))};
  } else if (c < 0x10000) {
    text += {static_cast<char>(0xE0 | c >> 12), static_cast<char>(0x80 | (c >> 6 & 63)),
             static_cast<char>(0x80 | (c & 63))};
  } else {
    text += {static_cast<char>(0xF0 | c >> 18), static_cast<char>(0x80 | (c >> 12 & 63)),
             static_cast<char>(0x80 | (c >> 6 & 63)), static_cast<char>(0x80 | (c & 63))};
  }
}

std::string toUtf8(std::u32string_view characters) {
  std::string text;
  text.reserve(characters.size());
  for (char32_t c : characters) appendUtf8(text, c);
  return text;
}

size_t characterCount(std::string_view text) {
  size_t count = 0;
  for (size_t at = 0; at < text.size(); count++) nextCharacter(text, at);
  return count;
}

char32_t toLower(char32_t c) {
  if (c < 0x80) return c >= 'A' && c <= 'Z' ? c + 32 : c;
  if (c >= 0xC0 && c <= 0xDE && c != 0xD7) return c + 32;
  // These two capitals are handled apart because 01AF is odd, and neither lies in the ranges
  // below.
  if (c == 0x01AF || c == 0x01A0) return c + 1;
  const bool pairs = (c >= 0x100 && c <= 0x137) || (c >= 0x14A && c <= 0x177) || (c >= 0x1E00 && c <= 0x1EFF);
  // In these ranges an even code is taken as the capital and the next one as its small letter:
  // 0110 becomes 0111.
  return pairs && c % 2 == 0 ? c + 1 : c;
}

char32_t toUpper(char32_t c) {
  if (c < 0x80) return c >= 'a' && c <= 'z' ? c - 32 : c;
  // DF and FF stay as they are, since their capitals don't lie 32 below; F7 is the division sign.
  if (c >= 0xE0 && c <= 0xFE && c != 0xF7) return c - 32;
  if (c == 0x01B0 || c == 0x01A1) return c - 1;
  const bool pairs = (c >= 0x100 && c <= 0x137) || (c >= 0x14A && c <= 0x177) || (c >= 0x1E00 && c <= 0x1EFF);
  return pairs && c % 2 == 1 ? c - 1 : c;
}

namespace {
template <class Change>
std::string changed(std::string_view text, Change change) {
  std::string result;
  result.reserve(text.size());
  // A broken byte comes out as U+FFFD, so the result can be longer than the text.
  for (size_t at = 0; at < text.size();) appendUtf8(result, change(nextCharacter(text, at)));
  return result;
}
}  // namespace

std::string toLower(std::string_view text) {
  // The lambda picks the overload for one character; the bare name would be ambiguous.
  return changed(text, [](char32_t c) { return toLower(c); });
}

std::string toUpper(std::string_view text) {
  return changed(text, [](char32_t c) { return toUpper(c); });
}

std::string trim(std::string_view text) {
  const auto first = text.find_first_not_of(" \t\r\n");
  if (first == text.npos) return {};
  // Searching bytes can't split a character, as bytes of longer sequences are all 80 or above. In
  // " a b\n" first is 1 and last is 3, which leaves "a b".
  return std::string(text.substr(first, text.find_last_not_of(" \t\r\n") - first + 1));
}
