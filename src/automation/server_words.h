#pragma once

#include <string>
#include <string_view>

// What the server says can end what the client does by itself: a travel, the lucky wheel, the raising of a
// value.
namespace server_words {

std::string hearLine(const std::string& text);  // gives back what the player is to read
void hearDialog(std::string_view text);

}  // namespace server_words
