#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "ui/widgets/chat_listener.h"
#include "ui/widgets/command.h"
#include "ui/widgets/input_field.h"

// The bar at the bottom in which the player types a chat line or the answer to a prompt.
class ChatTextField {
 public:
  struct Question {
    std::string title, hint;
    InputField::Mode mode = InputField::INPUT_ANY;
    int maxLength = 80;
  };

  ChatTextField();
  // The client's shared bar; panels make their own.
  static ChatTextField& instance();

  void layout();  // after the owner has placed the field
  // The answer is what the player typed, as typed; an empty line is none. The bar is closed by then, so the
  // answer may ask again. Does not open over a dialog.
  void ask(const Question& question, std::function<void(const std::string& text)> answer);
  void open(ChatListener* listener, const std::string& target);
  void openWithKey(int key, ChatListener* listener,
                   const std::string& target);  // stays closed if nothing is typed
  void close();                                 // without telling the listener; drops a question

  void keyPressed(int key);
  void update();
  void paint(Canvas& g);

  InputField field;
  bool isShown = false;
  ChatListener* listener = nullptr;  // none: the world screen
  std::string target;                // whom the text is for
  std::string title = "Chat ";
  CommandPtr okCommand, closeCommand, centerCommand;
  int boxX = 0, boxY = 0, boxWidth = 0, boxHeight = 0;

 private:
  void setListener(ChatListener* newListener);
  ChatListener& receiver() const;
  void show();
  void dropQuestion();
  void send();
  void deleteOrClose();
  void cancel();
  void nameCommands();

  std::function<void(const std::string&)> answer_;  // none: no question is open
  int64_t lastSendTime_ = 0;
};
