#pragma once

#include <cstdint>

#include "base/client.h"

// Takes the player to the left, middle or right exit of the map at once.
class ExitWalker {
 public:
  static ExitWalker& instance() { return perClient<ExitWalker>(); }

  void walkLeft() { walkToExit(LEFT); }
  void walkRight() { walkToExit(RIGHT); }
  void walkMiddle() { walkToExit(MIDDLE); }
  void enterMap();

 private:
  enum Kind { LEFT, RIGHT, MIDDLE };
  struct Point {
    int x = 0, y = 0;
    bool isSet() const { return x != 0 && y != 0; }
  };

  void walkToExit(Kind kind);
  void findExits();
  static int groundY(int x);
  void specialMapExit(Kind kind);

  Point leftExit_, middleExit_, rightExit_;
  int64_t arrivedAt_ = 0;
};
