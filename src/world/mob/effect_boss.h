#pragma once

#include "world/mob/server_mob.h"

// The boss of template 70. It has two bodies, and can leave the screen upward and slam down elsewhere.
class EffectBoss : public ServerMob {
 public:
  explicit EffectBoss(const Record& record);

  int targetY() const override { return altSequences ? y - 20 : y - 60; }
  int targetWidth() const override { return 60; }
  int targetHeight() const override { return 40; }
  void update() override;
  void paint(Canvas& g) override;

  enum Strike { Ranged = 0, Dash = 1, Slam = 2, SkyDrop = 3, AtOnce = 4, HoldPose = 7 };
  void startStrike(std::vector<Weak<Char>> targets, std::vector<int> damages, int kind);
  void dropFromSky(int x, int y);
  void moveTo(int x, int y);
  void loadFirstBody();
  void loadSecondBody();

  bool altSequences = false;  // the other way to stand and to strike

 private:
  void loadBody(int dataId);
  void standStep();
  void strikeStep();
  void skyDropStep();
  void updateWave();

  int landingX_ = 0;
  bool rising_ = false, dropping_ = false;
  int dropSpeed_ = 0;
  bool waveOn_ = false;
  int waveStep_ = 0;
};
