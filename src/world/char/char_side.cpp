/*
 * Advances what runs beside the main state: hit marks, the pet, body effects, the idle glow and
 * the mount. Each update keeps its own counter or deadline in the character, so they don't wait
 * for one another. Finished marks and effects are removed right after they advance.
 */
#include <algorithm>

#include "base/game_util.h"
#include "ui/game_canvas.h"
#include "world/char/char.h"
#include "world/char/idle_anim.h"
#include "world/effects/effect_anim.h"
#include "world/effects/effect_instance.h"
#include "world/effects/hit_effect.h"
#include "world/effects/hit_sparks.h"
#include "world/mob/mob.h"

// The small animations that run beside what a character does.

// Dark for a moment, then the two glowing frames in turn, then dark again.
static std::vector<int> glow(int dark, std::vector<int> frames, int times, std::vector<int> tail) {
  std::vector<int> sequence(dark, -1);
  for (int i = 0; i < times; ++i) sequence.insert(sequence.end(), frames.begin(), frames.end());
  sequence.insert(sequence.end(), tail.begin(), tail.end());
  sequence.insert(sequence.end(), dark, -1);
  return sequence;
}

// -1 stands for a dark step. This one has 2 + 6 * 4 + 2 + 2 = 30 steps.
const std::vector<int> IdleAnim::first = glow(2, {0, 0, 1, 1}, 6, {0, 0});
const std::vector<int> IdleAnim::longGlow = glow(4, {0, 0, 1, 1}, 6, {0, 0});
const std::vector<int> IdleAnim::shortGlow = glow(4, {0, 0, 1, 1, 1}, 3, {});

void Char::advanceHitMarks() {
  for (HitEffect& mark : hitMarks) {
    // A mark strikes once, on its first pass and before the removal below, so even one without an
    // animation hits its target.
    if (!mark.applied) strikeMark(mark);
    ++mark.frame;
  }
  std::erase_if(hitMarks, [](const HitEffect& mark) {
    return !mark.anim || mark.frame >= static_cast<int>(mark.anim->frames.size());
  });
}

// The target shows that it was hit.
void Char::strikeMark(HitEffect& mark) {
  mark.applied = true;
  if (const CharPtr other = mark.character.lock()) {
    // Characters with a negative id get the sparks but no hurt state.
    if (other->charId >= 0) other->showHurt();
    HitSparks::instance().add(other->x, other->y - other->bodyHeight / 2, direction);
  } else if (const MobPtr mob = mark.mob.lock()) {
    mob->startHurt();
    mob->lastAttacker = self();
    HitSparks::instance().add(mob->x, mob->y - mob->bodyHeight / 2, direction);
  }
}

void Char::followPet() {
  // A delay of 3 skips two calls, and the third one moves the pet. The caller must make sure there
  // is a pet.
  if (petDelay > 1) {
    --petDelay;
    return;
  }
  petDelay = 0;
  pet->spawnX = x - 30 * direction;
  pet->spawnY = y - 60;
  // A quarter of what is left each time, so the pet slows as it nears: 40 away moves it 10.
  pet->x += (pet->spawnX - pet->x) / 4;
  pet->y += (pet->spawnY - pet->y) / 4;
  pet->direction = direction;
}

void Char::updateBodyEffects() {
  for (const std::shared_ptr<EffectInstance>& effect : bodyEffects) effect->update();
  std::erase_if(bodyEffects, [](const auto& effect) { return effect->finished; });
}

void Char::updateIdleAnim() {
  if (outfit.head != 934) return;
  const int64_t now = GameCanvas::getInstance().timeNow;
  // The pause between two glows; the step stays at 0 until it is over.
  if (now <= idleAnimAt) {
    idleAnimStep = 0;
    return;
  }
  if (++idleAnimStep < static_cast<int>(idleAnim->size())) return;
  idleAnimStep = 0;
  // The glow has run through, so the next pause and sequence are drawn by lot.
  idleAnimAt = now + GameUtil::randomRange(2000, 3500);
  idleAnim = GameUtil::randomBelow(2) == 0 ? &IdleAnim::longGlow : &IdleAnim::shortGlow;
}

void Char::checkCallMount() {
  if (mount.isAtHand) mount.comeTo(*this);
}

void Char::updateMount() {
  // Read before the update, which may change it, so the pose below follows the state at the start
  // of this step.
  const bool isCarried = mount.isRidden();
  mount.update(*this);
  if (!isCarried) return;
  // Frame 0 for five counts of fifteen, then frame 1 for ten.
  frame = stateTick % 15 > 4 ? 1 : 0;
  powerSparkles();
}

void Char::paintMount(Canvas& g, bool front) {
  if (!mount.isInView(*this)) return;
  const int pictureId = mount.pictureId();
  mount.paint(g, *this, front,
              pictureId < 0 ? nullptr : namedStrip(front ? MountFront : MountBack, pictureId));
}
