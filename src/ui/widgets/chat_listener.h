#pragma once

#include <string>

// Takes what the player typed into the chat bar.
class ChatListener {
 public:
  virtual void onChatText(const std::string& text, const std::string& target) = 0;
  virtual void onChatCancel() = 0;

 protected:
  ~ChatListener() = default;
};
