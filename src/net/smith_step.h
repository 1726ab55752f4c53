#pragma once

// What a player asks of a smith.
struct SmithStep {
  enum : int { COMBINE = 1 };  // the things on his table
};
