#pragma once

#include <deque>
#include <string>

// Texts that a server sends and that are shown one after the other. With too many of them the one that waits
// longest goes; the first `shown` are on the screen already.
inline void addText(std::deque<std::string>& texts, std::string text, int shown = 1) {
  constexpr size_t mostWaiting = 100;
  texts.push_back(std::move(text));
  if (texts.size() > mostWaiting + shown) texts.erase(texts.begin() + shown);
}
