#pragma once

#include <cstdint>
#include <string>

// Numbers as the player reads them.
std::string shortMoney(int64_t amount);  // 1,5Tr
std::string fineMoney(int64_t amount);   // 12,34k
