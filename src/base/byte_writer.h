#pragma once

#include <cstdint>
#include <string_view>

#include "engine/bytes.h"

// Writes big-endian fields one after the other.
class ByteWriter {
 public:
  void writeByte(int value) { buffer_.push_back(static_cast<uint8_t>(value)); }
  void writeBoolean(bool value) { writeByte(value ? 1 : 0); }
  void writeShort(int value) { number(static_cast<uint64_t>(value), 2); }
  void writeInt(int32_t value) { number(static_cast<uint64_t>(value), 4); }
  void writeLong(int64_t value) { number(static_cast<uint64_t>(value), 8); }
  void writeUTF(std::string_view text);  // throws BadInput above 32,767 bytes: no reader could take it
  void write(ByteView bytes) { buffer_.insert(buffer_.end(), bytes.begin(), bytes.end()); }

  const Bytes& bytes() const { return buffer_; }

 private:
  void number(uint64_t value, int bytes);

  Bytes buffer_;
};
