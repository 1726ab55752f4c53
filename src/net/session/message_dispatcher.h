#pragma once

#include <deque>
#include <functional>
#include <optional>

#include "base/client.h"
#include "net/session/i_message_handler.h"

// What happened to one of the two connections.
struct ConnectionEvent {
  enum Kind { Connected, Lost, Failed };
  Kind kind;
  bool fromMain;
  bool operator==(const ConnectionEvent&) const = default;
};

// Listener of both sessions.
class MessageDispatcher : public IMessageHandler {
 public:
  static MessageDispatcher& instance() { return perClient<MessageDispatcher>(); }

  std::function<void(Message&)> handle;  // with the table of commands; set once

  void onMessage(Message& message) override { handle(message); }
  void onConnectionFail(bool isMain) override { report({ConnectionEvent::Failed, isMain}); }
  void onDisconnected(bool isMain) override { report({ConnectionEvent::Lost, isMain}); }
  void onConnectOK(bool isMain) override { report({ConnectionEvent::Connected, isMain}); }

  // An event that already waits counts once.
  void report(ConnectionEvent event);
  std::optional<ConnectionEvent> takeEvent();  // the oldest that waits
  void forgetEvents() { events_.clear(); }     // of connections that the client has given up

 private:
  std::deque<ConnectionEvent> events_;
};
