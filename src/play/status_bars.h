#pragma once

#include "base/each_second.h"

class Canvas;
class Char;

// HP and MP at the top of the world's picture: the player's own, or those of both sides of a duel.
class StatusBars {
 public:
  enum class View { None, Own, Compact, Duel };
  static View view();           // what stands at the top
  static View uncoveredView();  // the same with nothing over the world
  static bool isDuel();

  void startCountdown();
  void flash();  // its place was tapped

  void update();
  void paint(Canvas& g, View view) const;

 private:
  void updateCountdown();
  void paintDuel(Canvas& g, Char& left, Char& right) const;
  void paintStatusBlock(Canvas& g, const Char& character) const;
  void paintMirroredStatusBlock(Canvas& g, const Char& character) const;
  void paintCountdown(Canvas& g) const;

  int flashSteps_ = 0;
  int countdownSeconds_ = 0;
  EachSecond second_;
};
