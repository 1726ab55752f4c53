#pragma once

#include <gtest/gtest.h>

#include <chrono>
#include <memory>
#include <optional>
#include <thread>

#include "net/request_command.h"
#include "net/server_command.h"
#include "net/session/connection.h"

// A client without a game: says what a test tells it and keeps what it hears.
class RawClient {
 public:
  explicit RawClient(int port, bool isMain = true)
      : connection_(std::make_shared<Connection>("127.0.0.1", port, isMain, queues_)) {
    connection_->start();
  }
  ~RawClient() { connection_->close(); }

  template <class... Fields>
  void say(RequestCommand command, Fields... fields) {
    // Each field's C++ type picks its width: a plain 5 goes out as four bytes, i8(5) as one.
    ByteWriter out;
    (write(out, fields), ...);
    // The payload length follows the command, high byte first: 300 bytes give 1 and 44. Two bytes
    // hold at most 65535.
    Bytes frame = {static_cast<uint8_t>(command), static_cast<uint8_t>(out.bytes().size() >> 8),
                   static_cast<uint8_t>(out.bytes().size())};
    frame.insert(frame.end(), out.bytes().begin(), out.bytes().end());
    std::lock_guard lock(queues_->lock);
    queues_->outgoing.push_back(std::move(frame));
    queues_->outgoingChanged.notify_all();
  }

  // The next message with this command; earlier ones are passed over. The test fails when it never comes.
  Message hear(ServerCommand command) {
    for (int patience = 0; patience < 6000; patience++) {
      {
        std::lock_guard lock(queues_->lock);
        auto& incoming = queues_->incoming;
        while (next_ < incoming.size()) {
          Message& message = incoming[next_++];
          if (ServerCommand{message.command} == command) return std::move(message);
        }
      }
      // The lock is free during the sleep, so messages can be added. 6000 rounds of 5 ms wait at
      // least 30 seconds.
      std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    ADD_FAILURE() << "no message " << static_cast<int>(command);
    return Message(command, {});
  }

  bool hasEnded() const { return connection_->hasEnded(); }

 private:
  static void write(ByteWriter& out, int8_t value) { out.writeByte(value); }
  static void write(ByteWriter& out, int16_t value) { out.writeShort(value); }
  static void write(ByteWriter& out, int32_t value) { out.writeInt(value); }
  static void write(ByteWriter& out, const std::string& value) { out.writeUTF(value); }

  // Must stay declared before connection_: members are built in this order, and the constructor
  // hands queues_ to Connection.
  const std::shared_ptr<SessionQueues> queues_ = std::make_shared<SessionQueues>();
  const std::shared_ptr<Connection> connection_;
  size_t next_ = 0;
};

inline int8_t i8(int value) { return static_cast<int8_t>(value); }
inline int16_t i16(int value) { return static_cast<int16_t>(value); }
