#pragma once

#include <array>

struct EffectAnim;
struct SkillAnimation;
struct SkillAnimFrame;

// The animation of a skill that a body plays, and what lights up beside it.
struct SkillPlay {
  struct Effect {
    const EffectAnim* anim = nullptr;
    int step = 0, x = 0, y = 0;
  };

  const SkillAnimation* anim = nullptr;  // none: no skill
  bool isInAir = false;                  // its air frames
  int frame = -1;                        // the first one begins with the next step
  std::array<Effect, 3> effects;

  const SkillAnimFrame* now() const;  // none when the last one has passed
  bool isLast() const;
  void step();
  void end() { *this = {}; }
};
