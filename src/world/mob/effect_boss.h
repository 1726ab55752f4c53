#pragma once

#include "world/mob/server_mob.h"

// The boss of template 70. It has two bodies, and can leave the screen upward and slam down elsewhere.
class EffectBoss : public ServerMob {
 public:
  explicit EffectBoss(const Record& record);

  int targetY() const override { return altSequences ? y - 20 : y - 60; }
  int targetWidth() const override { return 60; }
  int targetHeight() const override { return 40; }
  int hitHeight() const override { return 60; }
  void update() override;
  void paint(Canvas& g) override { paintBoss(g, 0); }

  enum Strike { Ranged = 0, Dash = 1, Slam = 2, SkyDrop = 3, AtOnce = 4, HoldPose = 7 };
  void startStrike(std::vector<PendingHitPtr> hits, int kind);
  void moveTo(int x, int y);  // glides there
  void dropFromSky(int x, int y);
  void loadSecondBody();

  bool altSequences = false;  // stands and strikes the other way

 private:
  void strikeStep();
  void skyDropStep();
  void fallStep();
  void shakeGround();
  void updateWave();

  bool rising_ = false;
  int dropSpeed_ = 0;
  bool waveOn_ = false;
  int waveStep_ = 0;
};
