#pragma once

// What a player does with the list of friends, and with that of enemies.
struct FriendStep {
  enum : int { LIST = 0, ADD = 1, REMOVE = 2 };
};
struct EnemyStep {
  enum : int { LIST = 0, REVENGE = 1, REMOVE = 2 };
};
