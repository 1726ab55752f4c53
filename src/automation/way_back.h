#pragma once

#include "base/client.h"
#include "base/coroutine_runner.h"

// The way back to the saved place after death.
class AutoPlaySettings {
 public:
  static AutoPlaySettings& instance() { return perClient<AutoPlaySettings>(); }

  bool isGoingBack() const;
  void returnToSpot();
  void stayHere();  // ends the way back where it is

 private:
  static Routine<> goBack();
};
