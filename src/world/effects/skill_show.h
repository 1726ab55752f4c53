#pragma once

#include <memory>

#include "world/effects/effect_skill.h"

// What one kind of skill effect does. When it throws, the effect ends.
class SkillShow {
 public:
  explicit SkillShow(EffectSkill& effect) : effect(effect) {}
  virtual ~SkillShow() = default;
  virtual void update() = 0;
  virtual void paint(Canvas& g) const = 0;
  virtual void end() {}  // lets go of whatever it holds

 protected:
  EffectSkill& effect;
};

using SkillShowPtr = std::unique_ptr<SkillShow>;
SkillShowPtr makeBanner(EffectSkill& effect);
SkillShowPtr makeSparkles(EffectSkill& effect);
SkillShowPtr makeLines(EffectSkill& effect);
SkillShowPtr makeMotes(EffectSkill& effect);
SkillShowPtr makeSprite(EffectSkill& effect);
SkillShowPtr makeDawn(EffectSkill& effect);
SkillShowPtr makeSeeds(EffectSkill& effect);
SkillShowPtr makeSteamBall(EffectSkill& effect);
