#pragma once

#include <deque>
#include <memory>
#include <mutex>
#include <optional>
#include <vector>

#include "base/client.h"
#include "net/session/i_message_handler.h"
#include "net/session/message.h"

// What happened to one of the two connections.
struct ConnectionEvent {
  enum Kind { Connected, Lost, Failed };
  Kind kind;
  bool fromMain;
  bool operator==(const ConnectionEvent&) const = default;
};

// Listener of both sessions: hands every message to its row of the command table.
class MessageDispatcher : public IMessageHandler {
 public:
  MessageDispatcher();
  ~MessageDispatcher() override;
  static MessageDispatcher& instance() { return perClient<MessageDispatcher>(); }

  void onMessage(Message& message) override;
  void onConnectionFail(bool isMain) override { report({ConnectionEvent::Failed, isMain}); }
  void onDisconnected(bool isMain) override { report({ConnectionEvent::Lost, isMain}); }
  void onConnectOK(bool isMain) override { report({ConnectionEvent::Connected, isMain}); }

  // From any thread; an event that already waits counts once.
  void report(ConnectionEvent event);
  // The oldest event that waits, for the canvas.
  std::optional<ConnectionEvent> takeEvent();
  void forgetEvents();  // of connections that the client has given up

  // A map entry that waits for the map's tiles, with what has been said of that map since.
  struct ParkedMap {
    Message entry;
    std::vector<Message> later;
    size_t bytes = 0;  // of all that has been said
  };
  std::unique_ptr<ParkedMap> parkedMap;
  std::vector<int64_t> tilesAskedAt;  // map by map; the answers come in that order, and don't name theirs
  // A list of servers that waits until the server that has sent it accepts a login.
  std::unique_ptr<Message> savedServerList;
  void takeServerList();   // when there was one
  void askNextQuestion();  // that has waited for the one before

 private:
  void hearLater();

  std::mutex eventsLock_;
  std::deque<ConnectionEvent> events_;
};
