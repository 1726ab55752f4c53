#pragma once

#include <cstdint>

#include "base/byte_reader.h"
#include "base/byte_writer.h"
#include "engine/bytes.h"

enum class RequestCommand : int8_t;
enum class ServerCommand : int8_t;

// One message of the game's protocol: a signed command byte and its payload.
class Message {
 public:
  // Outgoing, to be filled.
  explicit Message(RequestCommand command) : command(static_cast<int8_t>(command)) {}
  // Incoming, to be read.
  Message(ServerCommand command, Bytes payload)
      : command(static_cast<int8_t>(command)), reader_(std::move(payload)) {}

  int8_t command;
  bool isDownload = false;  // has come over the second connection
  bool goesOn = false;      // its handler says that the answer has further messages

  ByteReader& reader() { return reader_; }
  ByteWriter& writer() { return writer_; }
  const Bytes& getData() const { return writer_.bytes(); }

  int32_t readInt() { return reader_.readInt(); }
  // An amount of money, health or the like: 4 or 8 bytes, as the server profile says at this moment.
  int64_t readAmount();

 private:
  ByteReader reader_{Bytes()};
  ByteWriter writer_;
};
