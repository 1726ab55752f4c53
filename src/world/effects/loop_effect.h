#pragma once

#include "world/effects/overlay_object.h"

struct EffectAnim;

// Plays an effect animation some times over the panel.
class LoopEffect : public OverlayObject {
 public:
  static void add(int effectId, int x, int y, int loops);

  LoopEffect(const EffectAnim& tmpl, int x, int y, int loops) : tmpl_(tmpl), x_(x), y_(y), loops_(loops) {}
  void update() override;
  void paint(Canvas& g) override;

 private:
  const EffectAnim& tmpl_;
  int x_, y_, loops_;
  int frame_ = 0;
};
