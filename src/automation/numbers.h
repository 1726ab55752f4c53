#pragma once

#include <charconv>
#include <optional>
#include <string>
#include <string_view>

#include "texts/amounts.h"

// A whole number as players type it or as the game writes it ("1.000.000"), spaces around it allowed; nothing
// for anything else.
inline std::optional<int> parseInt(std::string_view text) {
  while (!text.empty() && text.front() == ' ') text.remove_prefix(1);
  while (!text.empty() && text.back() == ' ') text.remove_suffix(1);
  std::string digits(text);
  std::erase(digits, '.');
  int value = 0;
  const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value);
  const bool isWhole = error == std::errc() && end == digits.data() + digits.size();
  return isWhole && (digits == text || grouped(value) == text) ? std::optional(value) : std::nullopt;
}
