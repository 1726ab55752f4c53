#pragma once

#include <cstddef>
#include <cstdint>

// By this the client knows whether its copy of a picture is still that of the server.
constexpr int8_t sizeCheck(size_t size) { return static_cast<int8_t>(size % 127); }
