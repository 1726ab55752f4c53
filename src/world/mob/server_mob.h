#pragma once

#include <vector>

#include "world/mob/mob.h"

// What the mobs that the server leads by messages of their own have in common: a home that they glide to,
// a strike that it orders, a big shadow and an HP bar of double width.
class ServerMob : public Mob {
 public:
  bool isBoss() const override { return true; }
  void onTargetA() override;

  void startStrike(std::vector<Weak<Char>> targets, std::vector<int> damages, int kind);
  void hideFarAway();  // out of the map, until the next one is loaded

  int homeX = 0, homeY = 0;

 protected:
  void place(const Record& record);
  void glideTo(int x, int y);  // a quarter of the way
  void stepAnim(const Frames& frames);
  bool strikesWith(const Frames& frames);  // the next step; false when there is nothing to play
  void faceFirstTarget();
  std::shared_ptr<Char> firstTarget() const;
  void hitTargets(int effectId);
  void paintDoubleHpBar(Canvas& g, int trailPercent) const;
  void paintBigShadow(Canvas& g, int y) const;

  std::vector<Weak<Char>> strikeTargets_;
  std::vector<int> strikeDamages_;
  int strikeKind_ = 0;
  int animStep_ = 0, animFrame_ = 0;
  int shadowPointX_ = 0;
};
