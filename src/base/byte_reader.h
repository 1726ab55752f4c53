#pragma once

#include <cstddef>
#include <cstdint>
#include <string>

#include "engine/bytes.h"

// Reads big-endian fields one after the other. Every read past the end throws BadInput.
class ByteReader {
 public:
  explicit ByteReader(Bytes bytes) : buffer_(std::move(bytes)) {}
  explicit ByteReader(ByteView bytes) : buffer_(bytes.begin(), bytes.end()) {}

  int8_t readByte();
  uint8_t readUnsignedByte() { return static_cast<uint8_t>(readByte()); }
  bool readBoolean() { return readByte() > 0; }
  int16_t readShort() { return static_cast<int16_t>(number(2)); }
  uint16_t readUnsignedShort() { return static_cast<uint16_t>(number(2)); }
  int32_t readInt() { return static_cast<int32_t>(number(4)); }
  int64_t readLong() { return static_cast<int64_t>(number(8)); }
  std::string readUTF();
  Bytes readBytes(size_t count);

  // A count from the data, checked against the bytes that are left before anybody takes memory for it.
  size_t checkedCount(int64_t count, size_t bytesPerEntry);

  size_t available() const { return buffer_.size() - position_; }
  void mark() { mark_ = position_; }
  void reset() { position_ = mark_; }
  bool operator==(const ByteReader&) const = default;

 private:
  uint64_t number(size_t bytes);
  void need(size_t bytes) const;

  Bytes buffer_;
  size_t position_ = 0;
  size_t mark_ = 0;
};
