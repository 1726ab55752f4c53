#pragma once

#include <vector>

#include "world/mob/mob.h"

// What the mobs that the server leads by messages of their own have in common: a home that they glide to,
// a strike that it orders, a big shadow and an HP bar of double width.
class ServerMob : public Mob {
 public:
  bool isBoss() const override { return true; }
  void onChosen() override;
  void update() override;  // each boss calls it first in its own update

  void startStrike(std::vector<PendingHitPtr> hits, int kind);
  void hideFarAway();  // outside the map, where it stays until the player leaves that

  int homeX = 0, homeY = 0;

 protected:
  explicit ServerMob(const Record& record);
  void loadBody(int dataId);  // the pictures of this boss, in place of those of its kind
  const EffectData* body() const { return body_ ? body_.get() : sprites(); }
  void stepAnim(const Frames& frames);
  void glideHome();
  void rest(const Frames& frames);
  void recover();                                        // from a blow
  void smoke(int halfWidth, int top, int bottom) const;  // while it dies

  // The next frame of a strike; after the last one it rests.
  void stepStrike(const Frames& frames);
  CharPtr firstTarget() const;
  void dashAtTarget(bool alsoUp);
  void hitTargets(int effectId);
  void shootAtTargets(int height);

  void paintBoss(Canvas& g, int trailPercent);
  virtual void paintShadow(Canvas& g, const ImagePtr& shadow) const;
  virtual bool showsHpBar() const { return true; }

  std::vector<PendingHitPtr> hits_;  // of the last strike
  int strikeKind_ = 0;
  int animStep_ = 0, animFrame_ = 0;
  int shadowY_;

 private:
  std::shared_ptr<EffectData> body_;
};
