#pragma once

#include "world/mob/server_mob.h"

// The boss of template 71: it walks where the server sends it, dashes at a character or strikes in place.
class WalkingBoss : public ServerMob {
 public:
  explicit WalkingBoss(const Record& record);

  int targetY() const override { return y - 40; }
  int targetWidth() const override { return 40; }
  int targetHeight() const override { return 40; }
  int hitHeight() const override { return 40; }
  void update() override;
  void paint(Canvas& g) override { paintBoss(g, 0); }

  enum Strike { Dash = 3, InPlace = 4 };
  void walkToX(int x);

 private:
  void walkStep();
  void strikeStep();
};
