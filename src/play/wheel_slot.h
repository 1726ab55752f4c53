#pragma once

// One ball of the lucky wheel.
struct WheelSlot {
  static constexpr int NONE = -999;

  int x = 0, y = 0;  // on the map
  int targetX = NONE, targetY = NONE;
  int orbitIndex = 0;
  int speedX = 0, speedY = 0;
  int directionX = 0;
  int iconId = 0;
  bool visible = true;
  bool landed = false;    // picked, and fallen
  bool revealed = false;  // shows its prize

  bool isPicked() const { return targetY != NONE; }
};
