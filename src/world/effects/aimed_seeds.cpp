/*
 * Fires a row of missiles from beside a character at places around its target, each ending in a
 * blast. The constructor fixes start and goal of all of them, so later movement of the target
 * changes nothing. From then on update launches those that are due by the clock and moves them on,
 * and paint picks flight or blast by the flags started, arrived and done. The effect ends when the
 * last blast is over, not when its lifetime is up.
 */
#include <algorithm>
#include <array>
#include <vector>

#include "base/bad_input.h"
#include "base/game_util.h"
#include "graphics/anchor.h"
#include "sound/sound_cues.h"
#include "ui/game_canvas.h"
#include "world/char/char.h"
#include "world/effects/effect_image.h"
#include "world/effects/effect_sprite.h"
#include "world/effects/skill_show.h"

namespace {

// Missiles one after the other over the lifetime of the effect; the last one is the largest.
class SeedsShow : public SkillShow {
 public:
  // A lifetime of 3000 ms gives an interval of 200 ms: the first missile is due at once and the
  // last at 2800 ms.
  explicit SeedsShow(EffectSkill& effect) : SkillShow(effect), interval_(effect.lifetimeMs / COUNT) {
    if (!effect.owner) throw BadInput("missiles without a character");
    effect.x = effect.owner->x + 20 * effect.owner->direction;
    if (!effect.target) {
      // Without a target the missiles stay unaimed and have no pictures.
      effect.end();
      return;
    }
    for (int i = 0; i < COUNT; i++) aim(missiles_[i], i == COUNT - 1);
  }

  void update() override {
    const int64_t age = GameCanvas::instance().timeNow - effect.createdAt;
    for (int i = 0; i < COUNT; i++) {
      EffectSprite& missile = missiles_[i];
      // Compares with the age of the effect instead of counting steps, so after a delay several
      // missiles may start in one step. Each also makes its first move in that step.
      if (!missile.started && age >= int64_t{i} * interval_) launch(missile, i == COUNT - 1);
      if (missile.started && !missile.done) fly(missile);
    }
    if (std::ranges::all_of(missiles_, &EffectSprite::done)) effect.end();
  }

  void paint(Canvas& g) const override {
    for (const EffectSprite& missile : missiles_) {
      if (!missile.started || missile.done) continue;
      if (missile.arrived) {
        const EffectImage& blast = *missile.image2;
        blast.paintFrame(blast.frameAt(missile.steps / TICKS_PER_FRAME), missile.x, missile.y,
                         effect.mirror(), Anchor::CENTER, g);
      } else {
        missile.paintDirectional(g, *missile.image, Anchor::CENTER);
      }
    }
  }

 private:
  static constexpr int COUNT = 15, TICKS_PER_FRAME = 4;

  void aim(EffectSprite& missile, bool isLast) const {
    // The last missile goes straight for the target; the others miss it by a random amount within
    // spread.
    const int scatter = isLast ? 0 : effect.spread;
    missile.x = effect.x;
    missile.y = effect.y;
    missile.image = effect.images[isLast ? 1 : 0];
    missile.image2 = effect.images[isLast ? 3 : 2];
    missile.targetX = effect.target->x + GameUtil::randomSigned(0, scatter);
    missile.targetY = effect.target->y + GameUtil::randomSigned(0, scatter);
    missile.aim(isLast ? 9 : GameUtil::randomRange(9, 12));
  }

  void launch(EffectSprite& missile, bool isLast) const {
    missile.started = true;
    // The flash appears where the owner stands now, while the missile still starts from the place
    // fixed in the constructor.
    effect.start(EffectSkill::MuzzleFlash, 0, effect.owner->x, effect.owner->y - 3, 2, effect.mirror());
    effect.playSound(isLast ? SoundCues::DESTROY_1 : SoundCues::DESTROY_0);
  }

  static void fly(EffectSprite& missile) {
    missile.steps++;
    if (!missile.arrived) {
      missile.stepToward(missile.targetX, missile.targetY);
      if (missile.x != missile.targetX) return;
      missile.arrived = true;
      // The same counter now times the blast. With 5 frames of 4 steps it is done at 20, so the
      // last painted step, 19, still gives frame 4.
      missile.steps = 0;
    }
    if (missile.steps >= TICKS_PER_FRAME * missile.image2->frameCount) missile.done = true;
  }

  const int interval_;
  std::array<EffectSprite, COUNT> missiles_;
};

}  // namespace

SkillShowPtr makeSeeds(EffectSkill& effect) { return std::make_unique<SeedsShow>(effect); }
