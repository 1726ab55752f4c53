#pragma once

#include <cstdint>

// What somebody is in a clan: the lower, the more it may do.
struct ClanRole {
  enum : int { EXPELLED = -1, LEADER = 0, DEPUTY = 1, MEMBER = 2 };
};

// The times on its board are counted from here, in seconds since 1970.
inline constexpr int64_t CLAN_BOARD_EPOCH = 1'000'000'000;
