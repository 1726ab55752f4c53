#pragma once

// The things that both client and server ask for, by the number of their kind.
struct ItemId {
  enum : int { VILLAGE_LETTER = 73, CAPSULE = 193, LASTING_CAPSULE = 194, EARRING = 454, GOLD_BAR = 457 };
};
