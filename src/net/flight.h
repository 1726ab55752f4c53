#pragma once

#include <cstdint>

// The KI that each report from the air costs.
constexpr int64_t flightPrice(int64_t baseMp, bool isTransformed) {
  return baseMp / 100 * (isTransformed ? 2 : 1);
}
