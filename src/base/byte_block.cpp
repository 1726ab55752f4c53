/*
 * Reads length-prefixed blocks and turns BadInput into an empty optional. A negative or overlong
 * length is refused before memory is taken, but its four bytes stay consumed.
 */
#include "base/byte_block.h"

#include "base/bad_input.h"
#include "base/byte_reader.h"
#include "base/log_wrapper.h"

std::optional<Bytes> readOptionalBlock(ByteReader& in) {
  try {
    const int32_t length = in.readInt();
    if (length > 1) return in.readBytes(in.checkedCount(length, 1));
  } catch (const BadInput&) {
  }
  return std::nullopt;
}

std::optional<Bytes> readLoggedBlock(ByteReader& in) {
  try {
    return in.readBytes(in.checkedCount(in.readInt(), 1));
  } catch (const BadInput&) {
    LogWrapper::error("LOI DOC readByteArray dos  TORVANUTIL");
    return std::nullopt;
  }
}
