#pragma once

#include "base/byte_reader.h"

// Reads records and packaged resources; the fields have the same form as in a message.
using DataReader = ByteReader;
