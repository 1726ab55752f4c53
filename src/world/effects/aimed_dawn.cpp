/*
 * Shows a beam between a character and its aim, made of a head, a repeated body and a tail. update
 * lengthens it, keeps it beside its owner and switches from the loop to the fade; paint draws the
 * whole beam and lets a clip cut it to the grown length. effect.tick paces both phases; this code
 * only resets it.
 */
#include <algorithm>
#include <cstdlib>
#include <vector>

#include "base/bad_input.h"
#include "graphics/canvas.h"
#include "sound/sound_cues.h"
#include "world/camera.h"
#include "world/char/char.h"
#include "world/effects/effect_image.h"
#include "world/effects/effect_sprite.h"
#include "world/effects/skill_show.h"

namespace {

// Grows from the character toward its aim, stays, and fades.
class DawnShow : public SkillShow {
 public:
  explicit DawnShow(EffectSkill& effect)
      : SkillShow(effect),
        head_(*effect.images[0]),
        body_(*effect.images[1]),
        tail_(*effect.images[2]),
        length_(head_.frameWidth) {
    if (!effect.owner || !effect.target) throw BadInput("a beam without a character or an aim");
    // Measured once, so the beam keeps this length even if the target moves later.
    fullLength_ = std::abs(effect.x - effect.target->x);
    effect.playSound(SoundCues::RULOX10_1);
  }

  void update() override {
    constexpr int growth = 20, fromBody = 10;
    length_ = std::min(length_ + growth, fullLength_);
    // effect.x is the left edge in both directions. With the owner at 400 and a length of 60, a
    // beam to the left covers 330 to 390.
    effect.x = isLeft() ? effect.owner->x - length_ - fromBody : effect.owner->x + fromBody;
    effect.y = effect.owner->y - 3;
    if (!isFading_ && (effect.isTimeUp() || effect.lifetimeMs < 1)) {
      isFading_ = true;
      // Starting from 0 gives the fade its full round of LOOP ticks before the effect ends.
      effect.tick = 0;
    }
    if (effect.tick < LOOP) return;
    if (isFading_) effect.end();
    effect.tick = 0;
  }

  // Painted at its full length; what has grown so far shows.
  void paint(Canvas& g) const override {
    // Frames 0 and 1 loop, 2 and 3 fade: tick 4 gives frame 1, or 3 while fading.
    const int frame = (isFading_ ? 2 : 0) + effect.tick / (LOOP / 2);
    const int height = head_.frameHeight, top = effect.y - height / 2;
    g.setClip(effect.x, top, length_, height);
    paintBody(g, frame);
    paintEnds(g, frame);
    Camera::instance().translateToWorld(g);
    // To the left, the head sits at the character's end, which the clip hides during growth, so it
    // is painted again at the visible end.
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
    // A width of 0 would keep the loop below from ending.
    if (width < 1) return;
    for (int x = start; x < end; x += width) {
      // The last piece is pulled back to overlap instead of running into the end. From 40 to 130
      // with a width of 40, the pieces start at 40, 80 and 90.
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

}  // namespace

SkillShowPtr makeDawn(EffectSkill& effect) { return std::make_unique<DawnShow>(effect); }
