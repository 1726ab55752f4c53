#pragma once

#include <cstdint>

class Char;

// The player's money, with the short text that is painted.
void setGold(Char& owner, int64_t amount);
void setGems(Char& owner, int64_t amount);
void setBoundGems(Char& owner, int64_t amount);
