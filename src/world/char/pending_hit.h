#pragma once

#include <cstdint>

// A hit of another player whose shot is still on its way.
struct PendingHit {
  int64_t damage = 0;
  bool critical = false;
  bool kills = false;  // so does any other damage that comes first
};
