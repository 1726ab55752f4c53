#pragma once

#include "world/char/char.h"

// A boss that looks like a player until it attacks. It can also catch a character in a flying bubble.
class Gorvo : public Char {
 public:
  ~Gorvo() override;  // frees whom it holds
  void paint(Canvas& g) override;

  enum Phase { Plain = -1, Wave = 0, LeapUp = 1, Pose = 2, Hop = 3 };
  void startAttack(int phase, int targetX, std::vector<PendingHitPtr> hits);
  void startCapture(int victimId);
  static void release(const Char& victim);  // whoever holds it lets go

  int gorvoState = Plain;

 private:
  void act() override;
  void updateCapture();
  void updateWave();
  void endWave();
  void updateHop();
  void endAttack();
  void stepSequence();

  int step_ = 0;
  int savedDirection_ = 1;  // before the attack turned it
  bool waveOn_ = false;
  int waveOffset_ = 0;
  int aimX_ = 0;
  std::vector<PendingHitPtr> hits_;
  size_t hopIndex_ = 0;
  std::shared_ptr<EffectInstance> captureBubble_;
  Weak<Char> capturedChar_;
  int captureStep_ = 0;
};
