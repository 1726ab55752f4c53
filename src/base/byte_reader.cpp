/*
 * Takes fields from an owned buffer by moving one position forward, and checks what is left before
 * touching the bytes, so short data ends in BadInput.
 */
#include "base/byte_reader.h"

#include "base/bad_input.h"
#include "engine/utf8.h"

void ByteReader::need(size_t bytes) const {
  if (available() < bytes) throw BadInput("the data ends early");
}

int8_t ByteReader::readByte() {
  if (available() == 0) throw BadInput(" loi doc sbyte eof ");
  return static_cast<int8_t>(buffer_[position_++]);
}

uint64_t ByteReader::number(size_t bytes) {
  need(bytes);
  // The most significant byte comes first: bytes 1 and 2 give 1 * 256 + 2 = 258.
  uint64_t value = 0;
  for (size_t i = 0; i < bytes; i++) value = value << 8 | buffer_[position_++];
  return value;
}

std::string ByteReader::readUTF() {
  const int16_t length = readShort();
  if (length < 0) throw BadInput("a text of negative length");
  need(length);
  const auto* from = reinterpret_cast<const char*>(buffer_.data()) + position_;
  position_ += length;
  const std::string_view text(from, length);
  for (size_t at = 0; at < text.size();) {
    const size_t start = at;
    // A real U+FFFD takes three bytes in UTF-8, so one that took a single byte marks a malformed
    // text, which is encoded anew.
    if (nextCharacter(text, at) == U'\uFFFD' && at == start + 1) return toUtf8(toCharacters(text));
  }
  return std::string(text);
}

Bytes ByteReader::readBytes(size_t count) {
  need(count);
  const auto from = buffer_.begin() + position_;
  position_ += count;
  return Bytes(from, from + count);
}

size_t ByteReader::checkedCount(int64_t count, size_t bytesPerEntry) {
  if (count < 0) throw BadInput("a negative count");
  if (static_cast<uint64_t>(count) * bytesPerEntry > available()) throw BadInput("a count beyond the data");
  return static_cast<size_t>(count);
}
