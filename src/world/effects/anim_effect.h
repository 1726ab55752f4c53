#pragma once

#include "world/effects/overlay_object.h"
#include "world/pointers.h"

struct EffectAnim;

// Plays an effect animation some times at a place of the map, or on a character or mob that it follows.
class AnimEffect : public OverlayObject {
 public:
  static void atPoint(int effectId, int x, int y, int plays);
  static void atPointTurned(int effectId, int x, int y, int plays, int transform);
  static void onMob(int effectId, const MobPtr& mob, int plays);
  static void onCharacter(int effectId, const CharPtr& character, int plays);

  AnimEffect(const EffectAnim& anim, int x, int y, int plays) : anim_(anim), x_(x), y_(y), loops_(plays) {}
  void update() override;
  void paint(Canvas& g) override;

 private:
  bool hasLostCharacter() const;
  void follow();

  const EffectAnim& anim_;
  int frame_ = 0;
  int x_, y_;
  int loops_;
  int transform_ = 0;
  bool onCharacter_ = false;
  Weak<Char> character_;
  Weak<Mob> mob_;
};
