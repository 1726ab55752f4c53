/*
 * Creates effects from the template tables and puts them into the shared list of world objects,
 * which is also where they remove themselves. Updating advances the frame and counts the plays;
 * painting first moves the effect to the character or mob it follows. Both are held weakly, so an
 * effect doesn't keep its target alive.
 */
#include "world/effects/anim_effect.h"

#include "graphics/anchor.h"
#include "graphics/canvas.h"
#include "graphics/small_image_table.h"
#include "ui/game_canvas.h"
#include "world/camera.h"
#include "world/char/char.h"
#include "world/effects/effect_anim.h"
#include "world/game_tables.h"
#include "world/map_things.h"
#include "world/mob/mob.h"

namespace {

// Null for an effect that nobody knows or that shows nothing.
std::shared_ptr<AnimEffect> add(int effectId, int x, int y, int plays) {
  const EffectAnim* anim = GameTables::instance().effect(effectId);
  if (!anim || anim->frames.empty()) return nullptr;
  // The effect keeps a reference to the template, so the table entry must outlive it.
  auto effect = std::make_shared<AnimEffect>(*anim, x, y, plays);
  OverlayObject::shared().worldObjects.push_back(effect);
  return effect;
}

}  // namespace

void AnimEffect::atPoint(int effectId, int x, int y, int plays) { add(effectId, x, y, plays); }

void AnimEffect::atPointTurned(int effectId, int x, int y, int plays, int transform) {
  // Set after creation, since the constructor has no parameter for it; 0 applies otherwise.
  if (const auto effect = add(effectId, x, y, plays)) effect->transform_ = transform;
}

void AnimEffect::onMob(int effectId, const MobPtr& mob, int plays) {
  if (!mob) return;
  if (const auto effect = add(effectId, mob->x, mob->y, plays)) effect->mob_ = mob;
}

void AnimEffect::onCharacter(int effectId, const CharPtr& character, int plays) {
  if (!character) return;
  const auto effect = add(effectId, character->x, character->y, plays);
  if (!effect) return;
  // Needed beside the weak pointer, because an empty lock() can't tell a character that is gone
  // from one that was never set.
  effect->onCharacter_ = true;
  effect->character_ = character;
}

void AnimEffect::update() {
  frame_++;
  if (frame_ >= static_cast<int>(anim_.frames.size())) {
    frame_ = 0;
    // With 3 plays the effect goes at the third wrap. Zero or a negative number still gives one
    // play.
    if (loops_-- <= 1) return removeFrom(shared().worldObjects);
  }
  if (everyNth(11) && hasLostCharacter()) removeFrom(shared().worldObjects);
}

bool AnimEffect::hasLostCharacter() const {
  if (!onCharacter_) return false;
  const CharPtr character = character_.lock();
  // The object may outlive its stay on the map, so other characters are looked up by id as well.
  // The player's own character skips that lookup.
  return !character || (!character->isOwn && !MapThings::instance().findChar(character->charId));
}

// Without a living target the last position stays, so effects at a point don't move and one on a
// vanished mob plays out where it was.
void AnimEffect::follow() {
  const int lift = Canvas::shared().spriteOffsetY;
  if (const CharPtr character = character_.lock()) {
    x_ = character->x;
    y_ = character->y + lift;
  }
  if (const MobPtr mob = mob_.lock()) {
    x_ = mob->x;
    y_ = mob->y + lift;
  }
}

void AnimEffect::paint(Canvas& g) {
  if (!takePlaceInFrame()) return;
  follow();
  const EffectAnimFrame& frame = anim_.frames[frame_];
  const int x = x_ + frame.dx, y = y_ + frame.dy;
  if (Camera::instance().shows(x, y)) {
    SmallImageTable::paint(g, frame.imageId, x, y, transform_, Anchor::CENTER);
  }
}
