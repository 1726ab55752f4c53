#include <algorithm>
#include <array>
#include <utility>

#include "base/clock.h"
#include "net/skill_id.h"
#include "ui/game_canvas.h"
#include "world/camera.h"
#include "world/char/own_char.h"
#include "world/effects/effect_layers.h"
#include "world/effects/effect_skill.h"
#include "world/effects/effect_sprite.h"
#include "world/skill/skill.h"

// The skills that are aimed at a point: a charge with poses of its own, then a release across the
// screen, both led by the server.

namespace {

// By the kind that the server names, from 1.
const std::array<SkillPoses, 4> AIR_POSES{{{{31, 31, 31, 31, 31, 31, 30}, {31}, {12}},
                                           {{31}, {26, 26, 26, 27, 27, 27}, {12}},
                                           {{23, 23, 23, 7, 7, 7, 12, 12, 12, 12}, {31}, {12}},
                                           {{7, 7, 7, 12, 12, 12, 12}, {12}, {12}}}};
const std::array<SkillPoses, 4> GROUND_POSES{{{{20, 20, 20, 20, 20, 20, 19}, {20}, {0}},
                                              {{20}, {13, 13, 13, 14, 14, 14}, {0}},
                                              {{24, 24, 24, 17, 17, 17, 18, 18, 18}, {20}, {0}},
                                              {{17, 17, 17, 18, 18, 18}, {18}, {0}}}};

bool isAimedSkill(int skillId) { return skillId >= SkillId::DAWN && skillId <= SkillId::STEAM_BALL; }

// The effect that stays with the caster; the one that shows the charge and the one of the release follow it.
int casterEffect(int skillId) { return skillId - 6; }
int chargeEffect(int skillId) { return skillId - 3; }

template <class... Parts>
void show(Parts&&... parts) {
  EffectLayers::add(std::make_shared<EffectSkill>(std::forward<Parts>(parts)...));
}

}  // namespace

void Char::startSpecialCharge(int skillId, bool inAir, int poseKind, int imageParam, int facing, int duration,
                              int extra) {
  script.isPlaying = true;
  script.isInAir = inAir;
  script.skillId = skillId;
  script.deadline = GameCanvas::instance().timeNow + 10000;
  script.enter(SkillScript::OPENING);
  if (poseKind >= 1 && poseKind <= 4) script.poses = &(inAir ? AIR_POSES : GROUND_POSES)[poseKind - 1];
  direction = facing;
  if (isOwn && currentSkill) getOwnChar().takeSkillCost();
  if (!isAimedSkill(skillId)) return;
  // They stay where the character is now, whatever it does then.
  for (const auto& [effect, layer] : {std::pair{casterEffect(skillId), 3}, {chargeEffect(skillId), 1}})
    show(effect, 0, imageParam, copyForEffect(), nullptr, layer, duration, 0, extra);
}

void Char::startSpecialRelease(int skillId, const std::shared_ptr<EffectSprite>& target, int duration,
                               int spread, int imageParam,
                               const std::vector<std::shared_ptr<EffectSprite>>& targets, int variant,
                               int extra) {
  script.skillId = skillId;
  script.loopEndsAt = Clock::currentTimeMillis() + duration;
  script.enter(SkillScript::LOOP);
  if (!isAimedSkill(skillId)) return;
  show(casterEffect(skillId), skillId == SkillId::DAWN ? 1 : 0, imageParam, copyForEffect(), nullptr, 3,
       duration, 0, extra);
  if (skillId != SkillId::STEAM_BALL)
    show(skillId, 0, imageParam, copyForEffect(), target, 1, duration, spread, extra);
  else if (target)
    show(skillId, variant, imageParam, target->x, target->y, 1, 0, duration, targets, extra);
}

// One step of the poses, in place of whatever the character would do.
void Char::playScript() {
  const auto show = [this](const std::vector<int> SkillPoses::*frames, bool repeats) {
    if (!script.poses) return;
    const std::vector<int>& now = script.poses->*frames;
    frame = now[repeats ? script.step % now.size() : std::min<size_t>(script.step, now.size() - 1)];
  };
  switch (script.phase) {
    case SkillScript::OPENING:
      if (script.isInAir && script.step < 20) {
        vy = -3;
        y -= 3;
      }
      show(&SkillPoses::opening, false);
      break;
    case SkillScript::LOOP:
      show(&SkillPoses::loop, true);
      if (Clock::currentTimeMillis() > script.loopEndsAt) script.enter(SkillScript::CLOSING);
      if (script.step % 5 == 0) Camera::instance().shake(5);
      break;
    case SkillScript::CLOSING:
      show(&SkillPoses::closing, false);
      if (script.isInAir) {
        vx = vy = 0;
        state = CharState::Fall;
      }
      script.isPlaying = false;
  }
  ++script.step;
}
