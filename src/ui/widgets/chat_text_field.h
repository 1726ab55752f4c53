#pragma once

#include <cstdint>
#include <string>

#include "ui/widgets/chat_listener.h"
#include "ui/widgets/command.h"
#include "ui/widgets/input_field.h"

// The bar at the bottom in which the player types a chat line or the answer to a prompt.
class ChatTextField : public ActionListener {
 public:
  ChatTextField();
  // The client's shared bar; panels make their own.
  static ChatTextField& instance();

  void layout();  // after the owner has placed the field
  void open(ChatListener* listener, const std::string& target);
  void openWithKey(int key, ChatListener* listener,
                   const std::string& target);  // stays closed if nothing is typed
  void close();                                 // without telling the listener

  void keyPressed(int key);
  void update();
  void paint(Canvas& g);
  void perform(int actionId, const ActionParam& param) override;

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
  bool isPrompt() const;
  void show();
  void send();
  void cancel();
  void nameCommands();

  int64_t lastSendTime_ = 0;
};
