/*
 * Drives a skill effect in five phases: targets circle the aim on a shrinking orbit, vanish into
 * the sphere, and the sphere falls, bursts and leaves a fire. Each update runs the step for
 * phase_, and that step decides when the next phase starts. The two films hold the frame timing
 * for ground and sphere, so a phase change mostly means giving one of them a new film. The targets
 * are looked up by id and steered through flags and positions written into them, which end() has
 * to release again.
 */
#include <algorithm>
#include <cstdlib>
#include <vector>

#include "base/game_util.h"
#include "graphics/anchor.h"
#include "sound/sound_cues.h"
#include "ui/game_canvas.h"
#include "world/char/char.h"
#include "world/effects/effect_image.h"
#include "world/effects/effect_sprite.h"
#include "world/effects/skill_show.h"
#include "world/map_things.h"
#include "world/mob/mob.h"

namespace {

// Frames in the order in which they show, one a step.
class Film {
 public:
  struct Scene {
    int frame, steps;
  };
  // Not explicit, so that a braced list can be assigned to a film or passed to enter(). {{0, 3},
  // {1, 2}} becomes 0 0 0 1 1. At least one step is needed, because frame() subtracts one from the
  // size.
  Film(std::initializer_list<Scene> scenes) {
    for (const Scene& scene : scenes) frames_.insert(frames_.end(), scene.steps, scene.frame);
  }
  int frame() const { return frames_[std::min(at_, frames_.size() - 1)]; }
  // The position keeps counting past the end, so later calls stay false until rewind() or a new
  // film.
  bool step() { return ++at_ < frames_.size(); }  // false when it is over; the last frame stays
  void rewind() { at_ = 0; }
  size_t position() const { return at_; }

 private:
  std::vector<int> frames_;
  size_t at_ = 0;
};

// A ball gathers over the aim, pulls its targets into itself, drops, explodes and burns.
class SteamBallShow : public SkillShow {
 public:
  // groundY_ is taken from effect.y before the body lifts effect.y to the centre of the orbit.
  // With variant 1 and a sphere frame 60 high, effect.y moves by 21 - 60 - 38 = -77.
  explicit SteamBallShow(EffectSkill& effect)
      : SkillShow(effect),
        ground_(*effect.images[0]),
        sphere_(*effect.images[1]),
        groundX_(effect.x),
        groundY_(effect.y + 12) {
    const int rise = effect.variant == 1 ? 21 : effect.variant == 2 ? 31 : 19;
    effect.y += rise - sphere_.frameHeight - 38;
    // Measured from the lifted effect.y. Once LIFT is added in paint(), the sphere's bottom comes
    // to rest at groundY_ + rise - ground frame height, which is rise below the top of the ground
    // picture.
    dropLimit_ = sphere_.frameHeight + 50 - LIFT - ground_.frameHeight;
    places_.resize(effect.targets.size());
    effect.start(EffectSkill::Blast, 0, groundX_, groundY_, 1, 0);
    effect.playSound(SoundCues::MIRVASH_0);
  }

  void update() override {
    switch (phase_) {
      case Phase::gather:
        return gather();
      case Phase::drop:
        return drop();
      case Phase::impact:
        if (!sphereFilm_.step())
          enter(Phase::blast, {{2, 2}, {1, 2}, {0, 2}, {3, 3}, {0, 3}, {4, 3}, {0, 2}});
        return;
      case Phase::blast:
        return blast();
      case Phase::burn:
        return burn();
    }
  }

  void paint(Canvas& g) const override {
    ground_.paintFrame(groundFilm_.frame(), groundX_, groundY_, 0, Anchor::BOTTOM_CENTER, g);
    if (phase_ != Phase::drop && phase_ != Phase::impact) return;
    const int frame = sphereFilm_.frame(), y = effect.y + dropOffset_;
    // From frame 2 on the picture is anchored by its bottom edge, and LIFT puts that edge below
    // the former centre. The fall itself already shows frame 2, the last one of the drop film.
    const bool hasHit = frame > 1;
    sphere_.paintFrame(frame, effect.x, hasHit ? y + LIFT : y, 0,
                       hasHit ? Anchor::BOTTOM_CENTER : Anchor::CENTER, g);
  }

  void end() override { hold(Hold::free); }

 private:
  enum class Phase { gather, drop, impact, blast, burn };
  enum class Hold { onOrbit, inside, free };
  struct Place {
    int x = 0, y = 0;
  };
  static constexpr int LIFT = 25;

  // Replaces the ground film only. The sphere's film is set by the steps that need it, while the
  // ground keeps its last frame.
  void enter(Phase phase, Film groundFilm) {
    phase_ = phase;
    groundFilm_ = std::move(groundFilm);
  }

  void gather() {
    constexpr int gatherTicks = 14, gatherMillis = 2945;
    if (effect.tick == 3) effect.playSound(SoundCues::MIRVASH_1);
    groundFilm_.step();
    if (effect.tick == gatherTicks)
      effect.start(EffectSkill::Blast, 1, effect.x, effect.y, 3, 0, gatherMillis);
    if (effect.tick <= gatherTicks) return;
    // The radius runs from 89 down to 0, one a step, so the targets circle for 90 steps before
    // they are hidden.
    if (--orbitRadius_ >= 0) {
      // The turn grows from 3 to 41 degrees a step and then stays there, so the orbit spins faster
      // as it shrinks.
      if (angleStep_ <= 39) angleStep_ += 2;
      baseAngle_ = GameUtil::normalizeAngle(baseAngle_ - angleStep_);
      placeTargets();
      hold(Hold::onOrbit);
      return;
    }
    hold(Hold::inside);
    phase_ = Phase::drop;
    sphereFilm_ = {{1, 2}, {0, 4}, {1, 4}, {0, 3}, {1, 3}, {0, 2}, {1, 3}, {2, 1}};
  }

  // Evenly on a circle around the sphere, angles counted anticlockwise.
  void placeTargets() {
    if (places_.empty()) return;
    // The guard above keeps this from dividing by zero. Seven targets get 51 degrees each, and the
    // 3 left over widen the gap between the last and the first.
    const int spacing = 360 / static_cast<int>(places_.size());
    for (size_t i = 0; i < places_.size(); i++) {
      const int angle = baseAngle_ - static_cast<int>(i) * spacing;
      // Sine and cosine are scaled by 1024, so the product comes before the division. The y part
      // is subtracted because y grows downwards.
      places_[i] = {effect.x + orbitRadius_ * GameUtil::cos(angle) / 1024,
                    effect.y - orbitRadius_ * GameUtil::sin(angle) / 1024};
    }
  }

  // Targets may have left the map, or come back to it.
  void hold(Hold how) const {
    // Generic because mobs and characters name their two flags differently. Freeing clears both
    // flags, so a target hidden inside the sphere shows again.
    const auto apply = [&](auto& thing, bool& held, bool& hidden, const Place& place) {
      held = how != Hold::free;
      hidden = how == Hold::inside;
      thing.heldX = place.x;
      thing.heldY = place.y;
    };
    for (size_t i = 0; i < effect.targets.size(); i++) {
      const EffectSprite& target = *effect.targets[i];
      if (!target.targetIsChar) {
        // Looked up anew at each call instead of keeping a pointer; a target that isn't found is
        // skipped, and its place stays reserved under the same index.
        if (const MobPtr mob = MapThings::instance().findMob(target.targetId))
          apply(*mob, mob->held, mob->hidden, places_[i]);
      } else if (const CharPtr found = MapThings::instance().findAnyChar(target.targetId)) {
        apply(*found, found->heldByEffect, found->hiddenByEffect, places_[i]);
      }
    }
  }

  void drop() {
    // The sphere flickers in place until its film of 22 steps is over. After that step() stays
    // false and the fall goes on.
    if (sphereFilm_.step()) return;
    if (everyNth(2)) dropSpeed_++;
    dropOffset_ += dropSpeed_;
    if (dropOffset_ < dropLimit_) return;
    // Speed could carry the sphere past the limit, so it is set back to the exact resting place.
    dropOffset_ = dropLimit_;
    phase_ = Phase::impact;
    sphereFilm_ = {{3, 5}, {4, 3}, {5, 3}};
  }

  void blast() {
    const bool goesOn = groundFilm_.step();
    if (groundFilm_.position() == 3) effect.playSound(SoundCues::MIRVASH_1);
    if (!goesOn) enter(Phase::burn, {{0, 17}, {3, 3}, {0, 3}, {4, 3}, {0, 19}, {3, 2}, {0, 2}, {4, 2}});
  }

  void burn() {
    // Rewinding right when the film ends makes the fire loop without holding its last frame.
    if (!groundFilm_.step()) groundFilm_.rewind();
    if (!effect.isTimeUp() && effect.lifetimeMs >= 1) return;
    effect.start(EffectSkill::Blast, 0, groundX_, groundY_, 1, 0);
    effect.end();
  }

  const EffectImage &ground_, &sphere_;
  const int groundX_, groundY_;
  Phase phase_ = Phase::gather;
  Film groundFilm_{{0, 3}, {1, 3}, {2, 3}}, sphereFilm_{{0, 1}};
  int orbitRadius_ = 90, baseAngle_ = 25, angleStep_ = 1;
  std::vector<Place> places_;  // one for each target
  int dropLimit_, dropOffset_ = 1, dropSpeed_ = 1;
};

}  // namespace

SkillShowPtr makeSteamBall(EffectSkill& effect) { return std::make_unique<SteamBallShow>(effect); }
