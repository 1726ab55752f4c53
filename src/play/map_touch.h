#pragma once

#include <cstdint>
#include <optional>

#include "ui/input_state.h"
#include "world/pointers.h"

// Taps on the map, and the map pulled with a finger. A tap on a thing selects it, the next one acts on it;
// one on the ground leads there.
class MapTouch {
 public:
  void drag();
  void tap();
  void update();  // shows where the walk leads

  void markFocus(const MapTargetPtr& target);
  void setGoal(int x, int y);  // where the marker of the walk appears

 private:
  bool select(int x, int y);  // true when it acted on the focus
  void tapGround();
  bool doubleTap(int cameraX, int cameraY);  // false when nothing came of it
  void walkTo(int x, int y);

  int64_t lastTap_ = 0;
  bool tapHitFocus_ = false;
  int tapCameraX_ = 0, tapCameraY_ = 0;
  int goalX_ = 0, goalY_ = 0;
  int markerPause_ = 0;
  std::optional<InputState::Point> finger_;  // where it was in the last step
};
