#pragma once

#include <cstdint>
#include <string>

// An amount with the short text that the player reads.
class Money {
 public:
  Money& operator=(int64_t amount);
  operator int64_t() const { return amount_; }
  const std::string& text() const { return text_; }

 private:
  int64_t amount_ = 0;
  std::string text_;
};

// What a character can pay with.
struct Purse {
  Money gold, gems, boundGems;

  int64_t allGems() const { return gems + boundGems; }
};
