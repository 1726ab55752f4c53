#pragma once

#include <cstdint>
#include <string>

// Numbers as the player reads them.
std::string grouped(int64_t value);         // -1.234.567
std::string groupedPoints(int64_t points);  // the same; nothing below -999
std::string shortPoints(int64_t points);    // 1.5K
std::string shortAmount(int64_t amount);    // 1,5k  12,3m  2,5b
std::string shortMoney(int64_t amount);     // 1,5Tr
std::string fineMoney(int64_t amount);      // 12,34k
