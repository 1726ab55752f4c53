#pragma once

#include "world/mob/server_mob.h"

// A large mob whose poses, strikes and their hits come from a table that the server sends with its pictures.
class BigMob : public ServerMob {
 public:
  explicit BigMob(const Record& record);

  void update() override;
  void paint(Canvas& g) override;

  void moveTo(int x, int y);  // y = -1 walks along the ground
  void startStrike(std::vector<PendingHitPtr> hits, int kind, int direction);
  void setHomeAndWait(int x, int y);
  void markGone() { state = MobState::Gone; }

 protected:
  void paintShadow(Canvas& g, const ImagePtr& shadow) const override;
  bool showsHpBar() const override { return hp > 0; }

 private:
  const Frames& row(int index) const;  // of the table; empty while it has none
  int strikeValue(int row) const;      // what a row says about the current kind of strike, -1 for nothing
  void stepState();
  void trackShadow();
  void walkStep();
  void strikeStep();
  void dyingStep();
  void stayOutOfWall();
};
