#pragma once

#include <optional>
#include <string>

// Passwords: in the desktop's key service, else in a file that only this user can read.
namespace engine {

std::optional<std::string> loadSecret(const std::string& name);
bool saveSecret(const std::string& name, const std::string& text);  // an empty text forgets it

// The key service and the window library talk over the desktop's session bus. A bus that accepts a connection
// and never answers would hold up the window for ever; this finds out, and the program then does without the
// bus. Call it before the window library starts.
void checkSessionBus();

}  // namespace engine
