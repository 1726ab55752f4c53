#pragma once

#include "base/byte_writer.h"

// Writes records; the fields have the same form as in a message.
using DataWriter = ByteWriter;
