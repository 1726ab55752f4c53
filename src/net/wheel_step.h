#pragma once

// What a player does at the lucky wheel. He opens the next round by naming the currency of the wheel.
struct WheelStep {
  enum : int { AGAIN_FOR_GOLD = 0, AGAIN_FOR_GEMS = 1, TURN = 2 };
};
