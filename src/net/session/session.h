#pragma once

#include <cstdint>
#include <deque>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "base/client.h"
#include "net/session/i_session.h"
#include "net/session/message.h"

class Connection;
struct SessionQueues;

enum class SessionState { Idle, Connecting, Open };

// The client's connection to the game server. Called on the main thread only; the threads of a
// connection know that one connection and the two message queues, nothing else.
class Session : public ISession {
 public:
  Session() : Session(true) {}
  ~Session() override;
  static Session& instance() { return perClient<Session>(); }

  void setHandler(IMessageHandler* handler) override;
  // Returns at once. Ignored while connected or connecting, and within 50 ms of the last attempt.
  void connect(const std::string& host, int port) override;
  // Idle only once the handler has heard of the end. Until then an ended connection counts as Connecting.
  SessionState state() const;
  // This connection was used to log in or to register; the second one, to introduce itself.
  void markLogin() { loginSent_ = true; }
  bool isLoginSent() const { return loginSent_; }
  bool isConnected() const override { return state() == SessionState::Open; }
  // Messages sent before the connection stands go out, in order, as soon as it does.
  void sendMessage(const Message& message) override;
  void clearSendQueue();
  void clearReceived();  // messages that nobody has handled yet
  // Sends again what the other session had asked for when its connection ended without the answer.
  void takeOver(Session& ended);
  void close() override;
  // Of the last accepted `connect`.
  int64_t lastConnectTime() const { return lastConnectTime_; }
  const std::string& address() const { return address_; }  // "host:port"
  int64_t lastRead() const;                                // when the network last brought something

  // Hands the waiting messages to the handler, in order, until it asks to hold them, and the end of the
  // connection behind the last one. When there are very many, the rest waits for the next frame.
  void update();

  // Set in the main session while the own character travels by ship: no messages of either session are
  // handled, no moves sent, no keys taken.
  bool isHeld = false;

 protected:
  explicit Session(bool isMain);

 private:
  void tellEnd();
  void readSecondServer(Message& message);
  void noteAnswer(const Message& message);
  void queue(Bytes frame);

  const bool isMain_;
  IMessageHandler* handler_ = nullptr;
  std::shared_ptr<SessionQueues> queues_;
  std::shared_ptr<Connection> connection_;
  std::vector<Message> waiting_;  // taken from the queue, not yet handled
  size_t nextWaiting_ = 0;
  // Requests of the second connection without an answer so far, by command. Answers come in the same order.
  std::map<int8_t, std::deque<Bytes>> owed_;
  int64_t lastConnectTime_ = 0;
  std::string address_;
  bool loginSent_ = false;
};
