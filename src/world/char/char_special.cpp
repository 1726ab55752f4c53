/*
 * Runs a character's special skill as a script of poses in three phases. startSpecialCharge fills
 * the script fields and pose lists and begins the opening; startSpecialRelease moves on to the
 * phase it is given and, for the loop, spawns the effects; playScript advances the script by one
 * step per call. The loop ends itself by calling startSpecialRelease with Closing, while the
 * opening goes on until startSpecialRelease is called from outside playScript.
 */
#include <algorithm>
#include <array>

#include "app/game_canvas.h"
#include "base/clock.h"
#include "world/char/char.h"
#include "world/effects/effect_sprite.h"
#include "world/skill/skill.h"
#include "world/world_screen.h"

// The special skills 24 to 26: a charge with poses of its own, then a release across the screen, both led by
// the server.

namespace {

enum Phase { Opening = 0, Loop = 1, Closing = 2 };

// The opening plays once and then holds its last pose, the loop repeats, and the closing shows for
// a single step.
struct Poses {
  std::vector<int> opening, loop, closing;
};

// By the kind that the server names, from 1.
const std::array<Poses, 4> airPoses{{{{31, 31, 31, 31, 31, 31, 30}, {31}, {12}},
                                     {{31}, {26, 26, 26, 27, 27, 27}, {12}},
                                     {{23, 23, 23, 7, 7, 7, 12, 12, 12, 12}, {31}, {12}},
                                     {{7, 7, 7, 12, 12, 12, 12}, {12}, {12}}}};
const std::array<Poses, 4> groundPoses{{{{20, 20, 20, 20, 20, 20, 19}, {20}, {0}},
                                        {{20}, {13, 13, 13, 14, 14, 14}, {0}},
                                        {{24, 24, 24, 17, 17, 17, 18, 18, 18}, {20}, {0}},
                                        {{17, 17, 17, 18, 18, 18}, {18}, {0}}}};

bool isSpecialSkill(int skillId) { return skillId >= 24 && skillId <= 26; }

// The effect that stays with the caster; the one that shows the charge and the one of the release follow it.
int casterEffect(int skillId) { return skillId - 6; }
// Skill 24, for example, has caster effect 18, charge effect 21 and release effect 24.
int chargeEffect(int skillId) { return skillId - 3; }

}  // namespace

void Char::startSpecialCharge(int skillId, bool inAir, int phaseKind, int argA, int facing, int duration, int argB,
                              int tailArg) {
  scriptActive = true;
  specialSkillId = skillId;
  scriptRise = inAir;
  specialArgA = argA;
  specialArgB = argB;
  // Counts from the canvas's timeNow, while scriptPhaseEnd counts from Clock, so each has to be
  // compared with its own source.
  scriptDeadline = GameCanvas::getInstance().timeNow + 10000;
  direction = facing;
  scriptStep = 0;
  scriptKind = Opening;
  if (isOwn && currentSkill && currentSkill->tmpl) takeSkillCost();
  if (isSpecialSkill(skillId)) {
    WorldScreen::createEffectOnChar(casterEffect(skillId), 0, argA, *this, nullptr, 3, duration, 0, tailArg);
    WorldScreen::createEffectOnChar(chargeEffect(skillId), 0, argA, *this, nullptr, 1, duration, 0, tailArg);
  }
  // A kind outside 1 to 4 keeps the pose lists of the charge before, though the effects above have
  // already started.
  if (phaseKind < 1 || phaseKind > 4) return;
  const Poses& poses = (inAir ? airPoses : groundPoses)[phaseKind - 1];
  startFrames = poses.opening;
  holdFrames = poses.loop;
  endFrames = poses.closing;
}

void Char::startSpecialRelease(int kind, int skillId, const std::shared_ptr<EffectSprite>& target, int duration,
                               int argC, int argA, const std::vector<std::shared_ptr<EffectSprite>>& targets,
                               int argB, int tailArg) {
  scriptKind = kind;
  specialSkillId = skillId;
  scriptStep = 0;
  releaseTarget = target;
  specialArgA = argA;
  releaseArgC = argC;
  specialArgB = argB;
  scriptPhaseEnd = Clock::currentTimeMillis() + duration;
  // The closing needs the fields set above but no effects, so it leaves here.
  if (kind != Loop || !isSpecialSkill(skillId)) return;
  const int variant = skillId == 24 ? 1 : 0;
  WorldScreen::createEffectOnChar(casterEffect(skillId), variant, argA, *this, nullptr, 3, duration, 0, tailArg);
  // Skills 24 and 25 pass the target itself to one effect; 26 takes the target's position and the
  // whole list, and shows nothing when there is no target.
  if (skillId != 26)
    WorldScreen::createEffectOnChar(skillId, 0, argA, *this, target, 1, duration, argC, tailArg);
  else if (target)
    WorldScreen::createEffectTimed(skillId, argB, argA, target->x, target->y, 1, 0, duration, targets, tailArg);
}

// One step of the poses, in place of whatever the character would do.
void Char::playScript() {
  const auto show = [this](const std::vector<int>& frames, size_t step) {
    if (!frames.empty()) frame = frames[std::min(step, frames.size() - 1)];
  };
  if (scriptKind == Closing) {
    show(endFrames, scriptStep);
    if (scriptRise) {
      vx = vy = 0;
      state = CharState::Fall;
    }
    scriptActive = false;
  } else if (scriptKind == Loop) {
    // The test keeps the modulo from dividing by zero. With 6 poses, step 8 shows index 2.
    if (!holdFrames.empty()) show(holdFrames, scriptStep % holdFrames.size());
    // Hands the stored values back in so that they survive the change of phase. The call sets
    // scriptStep to 0, so the line after it shakes the screen once more.
    if (Clock::currentTimeMillis() > scriptPhaseEnd)
      startSpecialRelease(Closing, specialSkillId, releaseTarget, 0, releaseArgC, specialArgA, {}, specialArgB, 0);
    if (scriptStep % 5 == 0) WorldScreen::shared().shakeFrames = 5;
  } else {
    // Climbs 3 pixels in each of the first 20 steps, 60 in all; after that the opening leaves the
    // height alone.
    if (scriptRise && scriptStep < 20) {
      vy = -3;
      y -= 3;
    }
    show(startFrames, scriptStep);
  }
  ++scriptStep;
}
