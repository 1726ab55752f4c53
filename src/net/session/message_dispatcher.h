#pragma once

#include <functional>

#include "base/client.h"
#include "net/session/i_message_handler.h"

// What happened to one of the two connections.
struct ConnectionEvent {
  enum Kind { Connected, Lost, Failed };
  Kind kind;
  bool fromMain;
};

// Listener of both sessions.
class MessageDispatcher : public IMessageHandler {
 public:
  static MessageDispatcher& instance() { return perClient<MessageDispatcher>(); }

  // Set once.
  std::function<void(Message&)> handle;         // with the table of commands
  std::function<void(ConnectionEvent)> report;  // to the watch over the connections

  void onMessage(Message& message) override { handle(message); }
  void onConnectionFail(bool isMain) override { report({ConnectionEvent::Failed, isMain}); }
  void onDisconnected(bool isMain) override { report({ConnectionEvent::Lost, isMain}); }
  void onConnectOK(bool isMain) override { report({ConnectionEvent::Connected, isMain}); }
};
