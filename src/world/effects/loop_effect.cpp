/*
 * Plays a table animation frame by frame and leaves the shared list after its last loop. It keeps
 * a reference to the table's entry, which must outlive it.
 */
#include "world/effects/loop_effect.h"

#include "graphics/anchor.h"
#include "graphics/small_image_table.h"
#include "world/effects/effect_anim.h"
#include "world/game_tables.h"

void LoopEffect::add(int effectId, int x, int y, int loops) {
  const EffectAnim* tmpl = GameTables::instance().effect(effectId);
  // Paint indexes the frames unchecked, so an empty animation must not get in.
  if (!tmpl || tmpl->frames.empty()) return;
  shared().loopEffects.push_back(std::make_shared<LoopEffect>(*tmpl, x, y, loops));
}

void LoopEffect::update() {
  if (++frame_ < static_cast<int>(tmpl_.frames.size())) return;
  frame_ = 0;
  // Checked after a full run, so a count of 0 still plays once.
  if (--loops_ <= 0) removeFrom(shared().loopEffects);
}

void LoopEffect::paint(Canvas& g) {
  if (!takePlaceInFrame()) return;
  const EffectAnimFrame& frame = tmpl_.frames[frame_];
  SmallImageTable::paint(g, frame.imageId, x_ + frame.dx, y_ + frame.dy, 0, Anchor::CENTER);
}
