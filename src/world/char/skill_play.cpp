/*
 * Moves a skill animation on by one frame per step and starts the up to three effects that the new
 * frame names.
 */
#include "world/char/skill_play.h"

#include <algorithm>

#include "world/effects/effect_anim.h"
#include "world/game_tables.h"
#include "world/skill/skill_animation.h"

static const std::vector<SkillAnimFrame>& framesOf(const SkillPlay& play) {
  return play.isInAir ? play.anim->altFrames : play.anim->frames;
}

const SkillAnimFrame* SkillPlay::now() const {
  // Before the first step frame is -1, and this already gives frame 0.
  const size_t at = std::max(frame, 0);
  return anim && at < framesOf(*this).size() ? &framesOf(*this)[at] : nullptr;
}

bool SkillPlay::isLast() const { return anim && frame + 1 == std::ssize(framesOf(*this)); }

void SkillPlay::step() {
  ++frame;
  // Running effects age before new ones start, so a new one is seen from its step 0.
  for (Effect& effect : effects)
    if (effect.anim && ++effect.step >= std::ssize(effect.anim->frames)) effect = {};
  const SkillAnimFrame* const begun = now();
  if (!begun) return;
  const auto start = [](Effect& effect, int id, int dx, int dy) {
    // An id of 0 leaves the effect already running in that place alone.
    if (id != 0) effect = {GameTables::instance().effect(id), 0, dx, dy};
  };
  start(effects[0], begun->effect1, begun->effect1Dx, begun->effect1Dy);
  start(effects[1], begun->effect2, begun->effect2Dx, begun->effect2Dy);
  start(effects[2], begun->effect3, begun->effect3Dx, begun->effect3Dy);
}
