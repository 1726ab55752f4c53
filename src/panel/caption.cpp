/*
 * Cuts a caption at its only line feed; without one the second line is empty.
 */
#include "panel/caption.h"

std::vector<std::string> splitCaption(const std::string& text) {
  const size_t feed = text.find('\n');
  if (feed == std::string::npos) return {text, ""};
  if (text.find('\n', feed + 1) != std::string::npos) return {"", ""};
  return {text.substr(0, feed), text.substr(feed + 1)};
}
