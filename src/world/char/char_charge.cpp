#include "base/clock.h"
#include "base/game_util.h"
#include "engine/platform.h"
#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "net/requests/request_service.h"
#include "net/skill_phase.h"
#include "texts/text_table.h"
#include "ui/game_canvas.h"
#include "world/char/char.h"
#include "world/effects/anim_effect.h"
#include "world/effects/float_texts.h"
#include "world/effects/screen_effects.h"
#include "world/game_tables.h"
#include "world/map/tile_map.h"
#include "world/skill/skill.h"
#include "world/skill/skill_animation.h"

// Poses and skills that are held: what shows while they last, and how they end.

namespace {

constexpr int64_t LONGEST_CHARGE = 10000;  // ms

// Poses and charges that nothing else ends take ten seconds at any game speed.
int longestPose() { return 500 * engine::gameSpeed(); }

}  // namespace

void Char::updateTransformPose() {
  inputLocked = true;
  frame = 17;
  if (everyNth(5)) {
    AnimEffect::atPoint(154, x, y - 10, 2);
    AnimEffect::atPoint(1, x, y + 10, 1);
  }
  if (++poseTicks >= longestPose()) transformPose = inputLocked = false;
}

void Char::stepCharge() {
  advanceHitMarks();
  stepSkillAnimation();
  moveTarget.reset();
}

bool Char::isChargeOver() const {
  const int64_t charged = Clock::currentTimeMillis() - charge.startedAt;
  return charged > LONGEST_CHARGE || charged > charge.limitMs;
}

// The beam and the explosion, which leave the figure where it stands.
void Char::updateStandingCharge() {
  const bool onGround = standsOnGround(), explodes = charge.kind == Charge::EXPLOSION;
  stepCharge();
  frame = !onGround && !explodes ? 12 : 17;
  showStandingCharge();
  if (isChargeOver()) return explodes ? explode(!onGround) : releaseBeam();
  if (++poseTicks >= longestPose()) resetCharge();
}

void Char::showStandingCharge() const {
  const int middle = y - bodyHeight / 2;
  if (charge.kind == Charge::EXPLOSION) {
    if (everyNth(3)) AnimEffect::atPoint(154, x, middle + 10, 1);
    if (everyNth(5))
      AnimEffect::atPoint(114, x + GameUtil::randomRange(-20, 20), y + GameUtil::randomRange(-20, 20), 1);
  } else if (charge.kind == Charge::BEAM && everyNth(2)) {
    AnimEffect::atPoint(70, x - 18 * direction, middle + 8, 1);
    AnimEffect::atPoint(70, x + 23 * direction, middle + 15, 1);
  }
}

// That of another flies when the server says so.
void Char::releaseBeam() {
  resetCharge();
  if (isOwn) useChargedSkill();
}

void Char::explode(bool inAir) {
  resetCharge();
  if (!isOwn) {
    startSkillAnimation(GameTables::instance().skillAnimation(charge.animIndex), inAir);
  } else if (currentSkill) {
    startSkillAnimation(GameTables::instance().skillAnimation(currentSkill->id), inAir);
    RequestService::instance().skillState(SkillPhase::RELEASE);
  }
  if (!isDown()) ScreenEffects::instance().wave.start();
}

// A skill that is refused after all ends the charge; otherwise its flight does.
void Char::useChargedSkill() {
  charge.isReleasing = true;
  if (currentSkill) useSkill(GameTables::instance().skillAnimation(currentSkill->id), !standsOnGround());
  if (!skillAnim) resetCharge();
}

void Char::updateSphereCharge() {
  stepCharge();
  ++charge.ticks;
  if (TileMap::instance().tileTypeAtPixelHas(x, y - bodyHeight, Ceiling)) {
    resetCharge();
    return;
  }
  if (charge.ticks == 20) charge.startedAt = Clock::currentTimeMillis();
  if (charge.ticks <= 20) {
    if (state != CharState::Dead) state = CharState::Jump;
    vy = -3;
    frame = 7;
    y -= 3;
    return;
  }
  if (isChargeOver()) {
    charge.kind = Charge::NONE;
    if (isOwn) {
      charge.sphereFlies = true;
      useChargedSkill();
    }
    return;
  }
  frame = 32;
  if (everyNth(3)) AnimEffect::atPoint(153, x, y - bodyHeight, 2);
  if (++poseTicks >= longestPose()) resetCharge();
}

// The skill that restores HP and KI pays once a second.
void Char::updateRecharge() {
  frame = 17;
  if (everyNth(4)) AnimEffect::atPoint(1, x, y + Canvas::shared().spriteOffsetY, 1);
  if (!isOwn || !currentSkill || !recharge.hasPassed()) return;
  const int64_t gainedHp = maxHp * currentSkill->damage / 100, gainedMp = maxMp * currentSkill->damage / 100;
  hp += gainedHp;
  mp += gainedMp;
  const TextTable& texts = TextTable::instance();
  const int top = y - bodyHeight - 20;
  if (hp < maxHp)
    FloatTexts::instance().add("+" + std::to_string(gainedHp) + " " + texts.hpWord, x, top, 0, -2,
                               TextFont::FLY_HP);
  if (mp < maxMp)
    FloatTexts::instance().add("+" + std::to_string(gainedMp) + " " + texts.kiWord, x, top, 0, -2,
                               TextFont::FLY_MP);
  RequestService::instance().skillState(SkillPhase::RECHARGE_PAYS);
}
