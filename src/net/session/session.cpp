/*
 * Carries messages between the main thread and the threads of a connection. Sending packs a
 * message into a frame and puts it in a shared queue, which belongs to the session and so survives
 * a change of connection. `update` takes what has arrived, hands it to the handler one by one and
 * reports the end of the connection once nothing is left. The second session also keeps a copy of
 * what it has asked for, so that `takeOver` can ask again through another session.
 */
#include "net/session/session.h"

#include <chrono>
#include <utility>

#include "base/clock.h"
#include "base/debug_log.h"
#include "base/guarded.h"
#include "engine/platform.h"
#include "net/request_command.h"
#include "net/server_command.h"
#include "net/session/connection.h"
#include "net/session/i_message_handler.h"
#include "net/session/second_session.h"

namespace {
constexpr auto KEY_EXCHANGE = static_cast<int8_t>(ServerCommand::KEY_EXCHANGE);
constexpr int64_t CONNECT_PAUSE = 50;  // ms between two attempts
}  // namespace

Session::Session(bool isMain) : isMain_(isMain), queues_(std::make_shared<SessionQueues>()) {}

// The connection's threads share its ownership, so letting go of the pointer alone would not end
// it. The call is qualified because overrides don't apply in a destructor.
Session::~Session() { Session::close(); }

void Session::setHandler(IMessageHandler* handler) { handler_ = handler; }

SessionState Session::state() const {
  if (!connection_) return SessionState::Idle;
  return connection_->isOpen() ? SessionState::Open : SessionState::Connecting;
}

int64_t Session::lastRead() const { return queues_->lastRead; }

void Session::connect(const std::string& host, int port) {
  const int64_t now = Clock::currentTimeMillis();
  // An ended connection still blocks a new attempt here until `tellEnd` or `close` has dropped it.
  if (connection_ || now < lastConnectTime_ + CONNECT_PAUSE) return;
  lastConnectTime_ = now;
  loginSent_ = false;
  address_ = host + ":" + std::to_string(port);
  engine::log("host: " + address_);
  connection_ = std::make_shared<Connection>(host, port, isMain_, queues_);
  connection_->start();
}

void Session::sendMessage(const Message& message) {
  DebugLog::log("SEND MSG: " + std::to_string(message.command));
  const Bytes& data = message.getData();
  // The length travels in two bytes, so 65535 is the most a frame can state.
  if (data.size() > 0xFFFF) {
    engine::logError("message " + std::to_string(message.command) + " is too long to be sent");
    return;
  }
  Bytes frame;
  frame.reserve(data.size() + 3);
  frame.push_back(static_cast<uint8_t>(message.command));
  // High byte first: 300 bytes of payload are announced as 1, 44.
  frame.push_back(static_cast<uint8_t>(data.size() >> 8));
  frame.push_back(static_cast<uint8_t>(data.size()));
  frame.insert(frame.end(), data.begin(), data.end());
  // The copy has to be made before the frame is moved into the queue.
  if (!isMain_) owed_[static_cast<int8_t>(message.command)].push_back(frame);
  queue(std::move(frame));
}

void Session::queue(Bytes frame) {
  {
    constexpr size_t mostWaiting = 10'000;  // a server that takes no more than that has stopped reading
    std::lock_guard hold(queues_->lock);
    if (queues_->outgoing.size() >= mostWaiting) return;
    queues_->outgoing.push_back(std::move(frame));
  }
  queues_->outgoingChanged.notify_all();
}

void Session::takeOver(Session& ended) {
  using enum RequestCommand;
  // The exchange leaves the ended session owing nothing, so the same requests aren't taken over
  // twice. They go out grouped by command number, and within one command in their old order.
  for (auto& [command, frames] : std::exchange(ended.owed_, {})) {
    // This connection has introduced itself already, and a download that was cut off is asked for from its
    // start.
    if (command == static_cast<int8_t>(ACCOUNT) || command == static_cast<int8_t>(RESOURCE)) continue;
    for (Bytes& frame : frames) queue(std::move(frame));
  }
}

void Session::clearSendQueue() {
  owed_.clear();
  std::lock_guard hold(queues_->lock);
  queues_->outgoing.clear();
}

void Session::clearReceived() {
  queues_->takeIncoming(waiting_);
  waiting_.clear();
  nextWaiting_ = 0;
}

void Session::close() {
  // The handler isn't told of an end made here, because `update` then finds no connection to
  // report on.
  if (connection_) connection_->close();
  connection_.reset();
}

void Session::update() {
  // The time is checked between messages, so one slow handler can still exceed the 10 ms.
  const auto end = std::chrono::steady_clock::now() + std::chrono::milliseconds(10);
  while (std::chrono::steady_clock::now() < end) {
    if (nextWaiting_ == waiting_.size()) {
      // Must be read before the queue is emptied. The other way round, a last message could arrive
      // between the two steps and the end would be told ahead of it.
      const bool hasEnded = connection_ && connection_->hasEnded();  // so nothing more can come
      queues_->takeIncoming(waiting_);
      nextWaiting_ = 0;
      if (hasEnded && waiting_.empty()) return tellEnd();
    }
    if (waiting_.empty() || Session::instance().isHeld) return;
    // Moved out and counted before the handler runs, so a handler that calls `clearReceived`
    // doesn't destroy the message it is reading.
    Message message = std::move(waiting_[nextWaiting_++]);
    message.isDownload = !isMain_;
    if (message.command == KEY_EXCHANGE) {
      if (handler_) handler_->onConnectOK(isMain_);
      readSecondServer(message);
    } else if (handler_) {
      handler_->onMessage(message);
    }
    // Comes after the handler, which may have set `goesOn` to keep the request open.
    noteAnswer(message);
  }
}

void Session::tellEnd() {
  const bool hasFailed = connection_->hasFailed();
  // Dropped before the handler hears of it, so that the state is Idle by then and `connect` isn't
  // refused because of the old connection.
  connection_.reset();
  if (handler_) hasFailed ? handler_->onConnectionFail(isMain_) : handler_->onDisconnected(isMain_);
}

void Session::noteAnswer(const Message& message) {
  const auto owed = owed_.find(message.command);
  if (owed == owed_.end() || message.goesOn) return;
  // An entry is erased with its last frame, so a list found here has a front to remove.
  owed->second.pop_front();
  if (owed->second.empty()) owed_.erase(owed);
}

// Behind the key the server may name a second host, for downloads.
void Session::readSecondServer(Message& message) {
  if (!isMain_ || message.reader().available() == 0) return;
  guarded("second server", [&] {
    const std::string host = message.reader().readUTF();
    const int port = message.readInt();
    const bool isUsed = message.reader().readByte() != 0;
    SecondSession& second = SecondSession::instance();
    if (!isUsed || second.state() != SessionState::Idle) return;
    DebugLog::log("IP2= " + host + " PORT 2= " + std::to_string(port));
    second.connect(host, port);
  });
}
