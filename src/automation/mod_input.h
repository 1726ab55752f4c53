#pragma once

#include <string>

class ChatTextField;

// Asks the player for a number or a text in the chat bar; the title tells where the answer goes.
class ModInput {
 public:
  static void openPrompt(ChatTextField& bar, const std::string& title, const std::string& hint);  // digits
  static void openPromptWithKind(ChatTextField& bar, const std::string& title, const std::string& hint, int kind);
};
