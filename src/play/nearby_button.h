#pragma once

#include <memory>

class Canvas;
class Command;

// "Menu" over the focused player while the own character stands close by.
class NearbyButton {
 public:
  void update();
  void paint(Canvas& g) const;
  void tap() const;  // pressed when the pointer is on it

  std::shared_ptr<Command> command;  // none while nobody is near
};
