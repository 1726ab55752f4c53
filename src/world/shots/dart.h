#pragma once

#include <memory>

#include "world/shots/homing_flight.h"

class Canvas;
class Char;
struct SkillAnimation;

// A thrown weapon that homes in on the target of its owner and strikes when it is there.
class Dart {
 public:
  // Null for a kind of dart that nobody knows.
  static std::shared_ptr<Dart> launch(Char& owner, int templateIndex, const SkillAnimation* skillAnimation,
                                      int x, int y);
  Dart(Char& owner, const DartTemplate& style, const SkillAnimation* skillAnimation, int x, int y);

  // When the dart has struck, its owner drops it. A caller that goes on with it must hold a pointer.
  void update();
  void paint(Canvas& g) const { flight_.paint(g); }

  const SkillAnimation* const skillAnimation;  // of the throw

 private:
  void land();

  Char& owner_;
  HomingFlight flight_;
};
