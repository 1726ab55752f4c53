/*
 * Runs two kinds of skill effect: a beam that stretches from its owner to the aim, and a volley of
 * missiles launched one by one. Both work on the effect they are given: construction measures or
 * aims, update moves things and ends the effect, and paint only reads. A missing owner makes both
 * constructors throw; a missing target makes the beam throw, but merely ends the volley.
 */
#include <algorithm>
#include <array>
#include <cstdlib>
#include <vector>

#include "base/bad_input.h"
#include "base/game_util.h"
#include "graphics/anchor.h"
#include "sound/sound_cues.h"
#include "ui/game_canvas.h"
#include "world/camera.h"
#include "world/char/char.h"
#include "world/effects/effect_image.h"
#include "world/effects/effect_sprite.h"
#include "world/effects/skill_show.h"

namespace {

// Grows from the character toward its aim, stays, and fades.
class BeamShow : public SkillShow {
 public:
  // The pictures are held by reference, so the effect must have at least three and keep them as
  // long as the show lives.
  explicit BeamShow(EffectSkill& effect)
      : SkillShow(effect),
        head_(*effect.images[0]),
        body_(*effect.images[1]),
        tail_(*effect.images[2]),
        length_(head_.frameWidth) {
    if (!effect.owner || !effect.target) throw BadInput("a beam without a character or an aim");
    // Measured once, before update overwrites the effect's x; a target that moves later doesn't
    // change the length.
    fullLength_ = std::abs(effect.x - effect.target->x);
    effect.playSound(SoundCues::RULOX10_1);
  }

  void update() override {
    constexpr int growth = 20, fromBody = 10;
    length_ = std::min(length_ + growth, fullLength_);
    // The x is the left edge of the grown part. With the owner at 200 and a length of 60, a beam
    // to the left covers 130 to 190 and one to the right 210 to 270.
    effect.x = isLeft() ? effect.owner->x - length_ - fromBody : effect.owner->x + fromBody;
    effect.y = effect.owner->y - 3;
    // A lifetime below 1 fades at once. The tick goes back to 0 so that the fade gets its whole
    // loop before the effect ends.
    if (!isFading_ && (effect.isTimeUp() || effect.lifetimeMs < 1)) {
      isFading_ = true;
      effect.tick = 0;
    }
    if (effect.tick < LOOP) return;
    if (isFading_) effect.end();
    effect.tick = 0;
  }

  // Painted at its full length; what has grown so far shows.
  void paint(Canvas& g) const override {
    // Frames 0 and 1 alternate while the beam stands, 2 and 3 while it fades: tick 4 gives frame
    // 1, or 3 in the fade.
    const int frame = (isFading_ ? 2 : 0) + effect.tick / (LOOP / 2);
    const int height = head_.frameHeight, top = effect.y - height / 2;
    g.setClip(effect.x, top, length_, height);
    paintBody(g, frame);
    paintEnds(g, frame);
    Camera::instance().translateToWorld(g);
    // A beam to the left has its tip at x and its head at the far end, outside the clip until it
    // is fully grown. So the head is painted once more at the right edge of the grown part, next
    // to the owner.
    if (isLeft()) head_.paintFrame(frame, effect.x + length_ - head_.frameWidth, top - 1, 2, 0, g);
  }

 private:
  static constexpr int LOOP = 6;  // steps

  bool isLeft() const { return effect.direction == -1; }
  int transform() const { return isLeft() ? 2 : 0; }

  void paintBody(Canvas& g, int frame) const {
    const int width = body_.frameWidth, y = effect.y - body_.frameHeight / 2;
    const int start = effect.x + (isLeft() ? tail_ : head_).frameWidth;
    const int end = effect.x + fullLength_ - (isLeft() ? head_ : tail_).frameWidth;
    // With no width the loop below would never advance.
    if (width < 1) return;
    for (int x = start; x < end; x += width) {
      // The last piece is pulled back to finish at the end, overlapping the one before. From 20 to
      // 100 with a width of 30, pieces stand at 20, 50 and 70. In a gap narrower than one piece,
      // the start wins.
      body_.paintFrame(frame, std::max(start, std::min(x, end - width)), y, transform(), 0, g);
    }
  }

  void paintEnds(Canvas& g, int frame) const {
    const auto paintEnd = [&](const EffectImage& end, int x) {
      end.paintFrame(frame, x, effect.y - end.frameHeight / 2, transform(), 0, g);
    };
    const int right = effect.x + fullLength_;
    paintEnd(isLeft() ? tail_ : head_, effect.x);
    paintEnd(isLeft() ? head_ : tail_, right - (isLeft() ? head_.frameWidth : tail_.frameWidth + 1));
  }

  const EffectImage &head_, &body_, &tail_;
  int length_, fullLength_ = 0;
  bool isFading_ = false;
};

// Missiles one after the other over the lifetime of the effect; the last one is the largest.
class VolleyShow : public SkillShow {
 public:
  // A lifetime of 3000 ms gives 200 ms between launches, with the last at 2800; below 15 ms the
  // interval is 0 and all start together.
  explicit VolleyShow(EffectSkill& effect) : SkillShow(effect), interval_(effect.lifetimeMs / COUNT) {
    if (!effect.owner) throw BadInput("missiles without a character");
    effect.x = effect.owner->x + 20 * effect.owner->direction;
    if (!effect.target) {
      effect.end();
      return;
    }
    // Each missile gets its goal here, so none follows a target that moves afterwards.
    for (int i = 0; i < COUNT; i++) aim(missiles_[i], i == COUNT - 1);
  }

  void update() override {
    const int64_t age = GameCanvas::instance().timeNow - effect.createdAt;
    for (int i = 0; i < COUNT; i++) {
      EffectSprite& missile = missiles_[i];
      // After a long pause several missiles may launch in one update, and each flies its first
      // step at once.
      if (!missile.started && age >= int64_t{i} * interval_) launch(missile, i == COUNT - 1);
      if (missile.started && !missile.done) fly(missile);
    }
    // A missile that still waits isn't done, so the effect lasts until the last blast is over.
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
    // The last missile goes straight for the target, with pictures 1 and 3 instead of 0 and 2, so
    // the effect needs four pictures.
    const int scatter = isLast ? 0 : effect.spread;
    missile.x = effect.x;
    missile.y = effect.y;
    missile.image = effect.images[isLast ? 1 : 0];
    missile.image2 = effect.images[isLast ? 3 : 2];
    missile.targetX = effect.target->x + GameUtil::randomSigned(0, scatter);
    missile.targetY = effect.target->y + GameUtil::randomSigned(0, scatter);
    // Comes last, when start and goal are both set.
    missile.aim(isLast ? 9 : GameUtil::randomRange(9, 12));
  }

  void launch(EffectSprite& missile, bool isLast) const {
    missile.started = true;
    // The flash appears where the owner stands now, while the missile leaves from the place fixed
    // at construction.
    effect.start(EffectSkill::MuzzleFlash, 0, effect.owner->x, effect.owner->y - 3, 2, effect.mirror());
    effect.playSound(isLast ? SoundCues::DESTROY_1 : SoundCues::DESTROY_0);
  }

  static void fly(EffectSprite& missile) {
    missile.steps++;
    if (!missile.arrived) {
      missile.stepToward(missile.targetX, missile.targetY);
      if (missile.x != missile.targetX) return;
      missile.arrived = true;
      // The steps now count for the blast, which starts at its first frame; with 5 frames it is
      // done after 20 of them.
      missile.steps = 0;
    }
    if (missile.steps >= TICKS_PER_FRAME * missile.image2->frameCount) missile.done = true;
  }

  const int interval_;
  std::array<EffectSprite, COUNT> missiles_;
};

}  // namespace

SkillShowPtr makeBeam(EffectSkill& effect) { return std::make_unique<BeamShow>(effect); }
SkillShowPtr makeVolley(EffectSkill& effect) { return std::make_unique<VolleyShow>(effect); }
