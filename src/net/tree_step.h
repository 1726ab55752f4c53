#pragma once

// What a player does with the tree of beans.
struct TreeStep {
  enum : int { HARVEST = 1, LOOK = 2 };
};
