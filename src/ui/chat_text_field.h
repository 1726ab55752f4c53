#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "ui/command.h"
#include "ui/input_field.h"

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

  void open();                                        // for a line to everybody near
  std::string unsentLine() const;                     // of chat; empty while the bar asks something
  std::function<void(const std::string& typed)> say;  // what becomes of that line
  // `answer` gets what the player has typed, unless that is nothing. The bar is closed by then, so it may ask
  // again.
  void ask(const Question& question, std::function<void(const std::string& text)> answer);
  void close();
  // From any bar: what the player writes now belongs to the next line, though no field is open.
  static bool hasJustSent();

  void update();       // with its keys, while it is open
  void sayNextLine();  // in each step: who writes quickly needn't wait until a line may go
  void paint(Canvas& g);

  InputField field;
  bool isShown = false;
  CommandPtr okCommand, closeCommand;
  int boxX = 0, boxY = 0, boxWidth = 0, boxHeight = 0;

 private:
  void send();
  void sendChat();
  std::string takeLine();
  void deleteOrClose();
  void nameCommands();

  std::string title_;
  std::function<void(const std::string&)> answer_;  // null while it is open for chat
  int64_t lastSendTime_ = 0, hadTextAt_ = 0;
};
