#pragma once

#include <deque>
#include <string>

// Texts that a server sends and that are shown one after the other, the first one now.
inline void addText(std::deque<std::string>& texts, std::string text) {
  constexpr size_t mostWaiting = 100;
  texts.push_back(std::move(text));
  if (texts.size() > mostWaiting + 1) texts.erase(texts.begin() + 1);
}
