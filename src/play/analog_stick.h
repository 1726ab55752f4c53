#pragma once

#include "world/camera.h"

class Canvas;

// The on-screen stick of phones: its direction becomes held arrow keys.
class AnalogStick {
 public:
  AnalogStick();

  void update();
  void paint(Canvas& g) const;
  bool isSteering() const;
  bool isPointerInZone() const;
  Camera::Corner corner() const;  // that it covers while it rests
  // The middle of a text, moved to the right where it would lie under the resting stick.
  int besideStick(int middle, int width, int y, int height) const;

  int baseX = 0, baseY = 0, knobX = 0, knobY = 0;
  int zoneLeft = 0, zoneTop = 0, zoneRight = 0, zoneBottom = 0;  // where a press starts the stick
  bool isBesideSkills;                                           // else above them
  bool isActive = false;

 private:
  int restY() const;
  void rest();
  void moveKnob(int dx, int dy);
  bool isSwinging() const;
  void pressKeys(int angle) const;
};
