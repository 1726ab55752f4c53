#pragma once

#include <optional>

#include "engine/bytes.h"

class ByteReader;

// A 32-bit length and that many bytes. Nothing for a length of 0 or 1, or when the data ends before.
std::optional<Bytes> readOptionalBlock(ByteReader& in);
// The same, but 1 byte is a block too and a failure is logged.
std::optional<Bytes> readLoggedBlock(ByteReader& in);
