#pragma once

#include <cstddef>

#include "engine/bytes.h"

// XOR with a repeating key: enciphers and deciphers alike. Each direction of a connection has its own,
// because each advances by the bytes it has seen. Without a key it leaves the bytes as they are.
class StreamCipher {
 public:
  StreamCipher() = default;
  explicit StreamCipher(Bytes key) : key_(std::move(key)) {}

  void apply(uint8_t* bytes, size_t count) {
    if (key_.empty()) return;
    for (size_t i = 0; i < count; i++) {
      bytes[i] ^= key_[position_];
      if (++position_ == key_.size()) position_ = 0;
    }
  }

 private:
  Bytes key_;
  size_t position_ = 0;
};

// The key that both sides work with, made from the raw bytes that the server sends.
inline Bytes workingKey(Bytes raw) {
  for (size_t i = 1; i < raw.size(); i++) raw[i] ^= raw[i - 1];
  return raw;
}
