#pragma once

// What a disciple or a partner is told to do.
struct FollowerOrder {
  enum : int { FOLLOW = 0, PROTECT = 1, ATTACK = 2, GO_HOME = 3, FUSE = 4, FUSE_FOREVER = 5 };
};
