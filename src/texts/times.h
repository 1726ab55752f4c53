#pragma once

#include <cstdint>
#include <string>

// Times as the player reads them.
std::string dayText(int64_t seconds);       // 5/1/2024 9h, from seconds since 1970
std::string clockText(int64_t millis);      // 9h5m, from milliseconds since 1970
std::string remainingText(int seconds);     // 09:59  1h1'  1d1h
std::string durationText(int64_t seconds);  // 59s  1p1s  1h1p  1d1h
