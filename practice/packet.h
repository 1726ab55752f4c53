#pragma once

#include <algorithm>
#include <cstdint>
#include <string_view>

#include "base/byte_writer.h"
#include "net/server_command.h"

namespace practice {

// One message to a client: its command, then the fields in the order of the calls.
class Packet {
 public:
  explicit Packet(ServerCommand command) : command_(command) {}
  template <class SubCommand>
  Packet(ServerCommand command, SubCommand subCommand) : Packet(command) {
    byte(static_cast<int>(subCommand));
  }

  Packet& byte(int value) { return fields_.writeByte(value), *this; }
  Packet& flag(bool value) { return fields_.writeBoolean(value), *this; }
  Packet& int16(int value) { return fields_.writeShort(value), *this; }
  Packet& int32(int64_t value) { return fields_.writeInt(static_cast<int32_t>(value)), *this; }
  Packet& int64(int64_t value) { return fields_.writeLong(value), *this; }
  Packet& text(std::string_view value) { return fields_.writeUTF(value), *this; }
  Packet& bytes(ByteView value) { return fields_.write(value), *this; }
  // A number as wide as the client's profile says; this server keeps to 32 bits.
  Packet& amount(int64_t value) { return int32(std::min<int64_t>(value, INT32_MAX)); }
  // Length and bytes.
  Packet& block(ByteView value) { return int32(static_cast<int64_t>(value.size())).bytes(value); }

  ServerCommand command() const { return command_; }
  const Bytes& payload() const { return fields_.bytes(); }

 private:
  ServerCommand command_;
  ByteWriter fields_;
};

}  // namespace practice
