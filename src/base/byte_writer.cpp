/*
 * Appends fields to a growing buffer; a text is preceded by its length in bytes, not characters.
 */
#include "base/byte_writer.h"

#include "base/bad_input.h"

void ByteWriter::number(uint64_t value, int bytes) {
  // Two bytes use the shifts 8 and 0, so 258 becomes 1, 2.
  for (int shift = 8 * (bytes - 1); shift >= 0; shift -= 8)
    buffer_.push_back(static_cast<uint8_t>(value >> shift));
}

void ByteWriter::writeUTF(std::string_view text) {
  if (text.size() > 32767) throw BadInput("a text too long to be sent or stored");
  writeShort(static_cast<int>(text.size()));
  buffer_.insert(buffer_.end(), text.begin(), text.end());
}
