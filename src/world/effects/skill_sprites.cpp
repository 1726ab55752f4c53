/*
 * Plays one picture in place, at a fixed point or on the owner. A table by kind gives the pace,
 * anchor, offset and starting sound; the show then follows the owner at each update and ends by
 * the clock or after one run of its frames. The order of the kinds matters: those up to
 * MuzzleFlash keep their point and take the direction as a drawing transform, the later ones move
 * with the owner and are mirrored.
 */
#include <array>
#include <vector>

#include "base/bad_input.h"
#include "graphics/anchor.h"
#include "sound/sound_cues.h"
#include "world/char/char.h"
#include "world/effects/effect_image.h"
#include "world/effects/skill_show.h"

namespace {

// One picture that moves in place, at a point or on the character.
struct Look {
  int ticksPerFrame, anchor;
  int forward, down;  // from the character
  int sound;          // at its start, -1 for none
};

Look lookOf(const EffectSkill& effect) {
  switch (effect.kind) {
    // clang-format off
    case EffectSkill::MuzzleFlash: return {4, Canvas::VCENTER, 0, 0, -1};
    case EffectSkill::Aura24:
    case EffectSkill::Aura25:
    case EffectSkill::Aura26: return {3, Anchor::BOTTOM_CENTER, 0, 13, -1};
    case EffectSkill::Glow24: return {4, Anchor::CENTER, -3, 0, SoundCues::RULOX10_0};
    case EffectSkill::Glow25: return {4, Anchor::CENTER, 20, -4, SoundCues::DESTROY_2};
    case EffectSkill::Glow26: return {4, Anchor::CENTER, 0, -50, SoundCues::MIRVASH_2};
    default: return {4, effect.variant == 0 ? Anchor::BOTTOM_CENTER : Anchor::CENTER, 0, 0, -1};
      // clang-format on
  }
}

class SpriteShow : public SkillShow {
 public:
  explicit SpriteShow(EffectSkill& effect) : SkillShow(effect), look_(lookOf(effect)) {
    if (effect.images.empty()) throw BadInput("a sprite without a picture");
    // The anchor centres only the height, so a turned flash is moved by its own width to end at
    // the point instead of beginning there. This happens once, as follow leaves this kind alone.
    if (effect.kind == EffectSkill::MuzzleFlash && effect.direction != 0) effect.x -= image().frameWidth;
    // Both strips use the same picture: variant 0 shows frames 0 to 2, the others 3 to 6, each for
    // three ticks.
    if (effect.kind == EffectSkill::Aura24 && effect.variant == 0) frames_ = {0, 0, 0, 1, 1, 1, 2, 2, 2};
    if (effect.kind == EffectSkill::Aura24 && effect.variant != 0)
      frames_ = {3, 3, 3, 4, 4, 4, 5, 5, 5, 6, 6, 6};
    follow();
    if (effect.owner && look_.sound != -1) effect.playSound(look_.sound);
  }

  void update() override {
    follow();
    const int length =
        frames_.empty() ? image().frameCount * look_.ticksPerFrame : static_cast<int>(frames_.size()) + 1;
    // A lifetime of 1 ms or more goes by the clock, and the frames repeat until then. Otherwise
    // one run is enough: 5 frames of 4 ticks end at tick 20.
    if (effect.lifetimeMs >= 1 ? effect.isTimeUp() : effect.tick >= length) effect.end();
  }

  void paint(Canvas& g) const override {
    const int frame = frames_.empty() ? image().frameAt(effect.tick / look_.ticksPerFrame)
                                      : frames_[effect.tick % frames_.size()];
    const bool isTurned = effect.kind <= EffectSkill::MuzzleFlash;  // by `direction`, a drawing transform
    image().paintFrame(frame, effect.x, effect.y, isTurned ? effect.direction : effect.mirror(), look_.anchor,
                       g);
  }

 private:
  const EffectImage& image() const { return *effect.images.front(); }
  void follow() {
    if (!effect.owner || effect.kind <= EffectSkill::MuzzleFlash) return;
    // Forward turns with the owner: 20 ahead of an owner at 100 who faces left is 80.
    effect.x = effect.owner->x + look_.forward * effect.owner->direction;
    effect.y = effect.owner->y + look_.down;
  }

  const Look look_;
  std::vector<int> frames_;  // by tick; empty: the frames of the picture in turn
};

}  // namespace

SkillShowPtr makeSprite(EffectSkill& effect) { return std::make_unique<SpriteShow>(effect); }
