#pragma once

#include "world/mob/server_mob.h"

// The boss of template 72: it dashes at a character or throws a shot at every target.
class ProjectileBoss : public ServerMob {
 public:
  explicit ProjectileBoss(const Record& record);

  int targetY() const override { return y - 50; }
  int targetWidth() const override { return 50; }
  int targetHeight() const override { return 40; }
  int hitHeight() const override { return 50; }
  void update() override;
  void paint(Canvas& g) override { paintBoss(g, 0); }

  enum Strike { Dash = 0, Volley = 1, GroundDash = 2 };

 private:
  void strikeStep();
};
