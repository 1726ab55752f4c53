#pragma once

#include <memory>

#include "graphics/overlay_object.h"

class Char;
class Mob;
struct EffectAnim;

// Plays an effect animation some times at a place of the map, or on a character or mob that it follows.
class AnimEffect : public OverlayObject {
 public:
  static void atPoint(int effectId, int x, int y, int plays);
  static void atPointTurned(int effectId, int x, int y, int plays, int transform);
  static void onMob(int effectId, const std::shared_ptr<Mob>& mob, int plays);
  static void onCharacter(int effectId, const std::shared_ptr<Char>& character, int plays);

  void update() override;
  void paint(Canvas& g) override;

 private:
  static std::shared_ptr<AnimEffect> add(int effectId, int plays);
  void follow();

  const EffectAnim* anim_ = nullptr;
  int frame_ = 0;
  int x_ = 0, y_ = 0;
  int loops_ = 0;
  int transform_ = 0;
  std::weak_ptr<Char> char_;
  std::weak_ptr<Mob> mob_;
  bool follows_ = false;
};
