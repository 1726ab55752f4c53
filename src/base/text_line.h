#pragma once

#include <array>
#include <charconv>
#include <string_view>
#include <type_traits>

// A short text put together from texts and numbers, for painters: it lies on the stack, so that a frame
// allocates nothing. What doesn't fit is left out.
class TextLine {
 public:
  template <class... Pieces>
  explicit TextLine(const Pieces&... pieces) {
    (add(pieces), ...);
  }
  operator std::string_view() const { return {characters_.data(), length_}; }

 private:
  template <class Piece>
  void add(const Piece& piece) {
    char* const free = characters_.data() + length_;
    char* const end = characters_.data() + characters_.size();
    if constexpr (std::is_integral_v<Piece>) {
      const auto written = std::to_chars(free, end, piece);
      if (written.ec == std::errc()) length_ = written.ptr - characters_.data();
    } else {
      const std::string_view text = piece;
      if (static_cast<std::ptrdiff_t>(text.size()) <= end - free) length_ += text.copy(free, text.size());
    }
  }

  std::array<char, 256> characters_;
  size_t length_ = 0;
};
