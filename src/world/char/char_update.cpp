#include <algorithm>

#include "app/game_canvas.h"
#include "base/clock.h"
#include "base/game_util.h"
#include "engine/platform.h"
#include "graphics/canvas.h"
#include "graphics/text_font.h"
#include "net/requests/request_service.h"
#include "panel/panel_screen.h"
#include "sound/sound_cues.h"
#include "texts/text_table.h"
#include "ui/widgets/command.h"
#include "ui/widgets/notice_box.h"
#include "ui/widgets/speech_bubble.h"
#include "world/char/char.h"
#include "world/char/char_effect.h"
#include "world/char/companion_pet.h"
#include "world/effects/anim_effect.h"
#include "world/effects/play_effect.h"
#include "world/game_tables.h"
#include "world/map/tile_map.h"
#include "world/map/waypoint.h"
#include "world/mob/mob.h"
#include "world/shots/arrow.h"
#include "world/shots/dart.h"
#include "world/skill/skill.h"
#include "world/skill/skill_animation.h"
#include "world/world_screen.h"

// One step of a character: what holds it, what works on it, its skills, its movement, in this order.

namespace {

constexpr int HELD_STEPS = 151;
constexpr int FUSION_STEPS = 50;
constexpr int64_t LONGEST_CHARGE = 10000;  // ms

bool everyNth(int n) { return GameCanvas::getInstance().gameTick % n == 0; }

// Poses and charges that nothing else ends take ten seconds at any game speed.
int longestPose() { return 500 * engine::gameSpeed(); }

void leaveAutoWalk() { WorldScreen::getInstance().showMoveMarker = false; }

}  // namespace

void Char::update() {
  if (heldByEffect) {
    frame = 23;
    if (++heldTicks >= HELD_STEPS) heldByEffect = false;
    return;
  }
  heldTicks = 0;
  if (captured && cameraFollows) aimCamera();
  if (hiddenByEffect || captured) return;

  updateAttachment();
  if (!isOwn && isOutOfHp() && !isDown()) startDying(x, y);
  updateHpBar();
  updateCountdown();
  if (script.isPlaying) {
    if (isDown() || script.deadline < GameCanvas::getInstance().timeNow) script.isPlaying = false;
    playScript();
    if (hasShadow) findGround();
    return;
  }
  updateStatusEffects();
  if (focus.character && focus.character->y < 0) focus.character.reset();
  if (specialForm && ++specialFormTicks >= FUSION_STEPS) endFusion();
  if (sparkle && everyNth(25)) AnimEffect::onCharacter(114, self(), 1);
  if (updateSkillHold()) return;
  updateSounds();
  if (isBlocked) return;

  if (stunned)
    updateStunned();
  else if (specialPose)
    updateSpecialPose();
  else if (charge.ofBeam)
    updateBeamCharge();
  else if (charge.ofSphere)
    updateBombCharge();
  else
    updateNormalFrame();
  if (!stunned && !specialPose) poseForSkill();
  updateAura();
  measure();
}

// Whatever the legs do, the figure shows the pose of the skill that it uses.
void Char::poseForSkill() {
  if (!isShowingSkill()) return;
  motionTicks = 0;
  frame = (*skillAnimFrames())[skillFrame].pose;
}

void Char::updateAttachment() {
  if (!specialAttachment) return;
  if (everyNth(3)) specialAttachment->follow(x, y, direction);
  specialAttachment->update();
}

void Char::updateHpBar() {
  if (hpBarHold) {
    if (++hpBarHoldTicks >= 20) {
      hpBarHold = false;
      hpBarHoldTicks = 0;
    }
  } else if (hp < hpShown) {
    const int64_t lost = hpShown - hp;
    hpShown -= lost > 3 ? lost / 2 : 1;
  } else {
    hpShown = hp;
  }
}

void Char::updateCountdown() {
  if (countdownSeconds == 0) return;
  const int64_t now = Clock::currentTimeMillis();
  if (now - countdownTick <= 999) return;
  countdownTick = now;
  --countdownSeconds;
}

void Char::updateStatusEffects() {
  if (isHypnotised && everyNth(10)) playEffect(41, x, y, 3, 1, 1);
  if (flashOnce) {
    flashOnce = false;
    playEffect(39, x, y, 3, 3, 1);
  }
  if (isDazed && everyNth(5)) AnimEffect::onCharacter(113, self(), 1);
  if (headEffectOn) {
    const int top = headTopY + 73;
    if (everyNth(5)) headEffectA = std::make_shared<EffectInstance>(33, x, top, 3, 3, 1);
    if (headEffectA) {
      headEffectA->update();
      headEffectA->x = x;
      headEffectA->y = top;
    }
  }
  updateBanner();
}

void Char::updateBanner() {
  auto& banners = GameCanvas::getInstance().bannerByCharId;
  if (!headEffectB) {
    if (banners.empty()) return;
    const auto banner = banners.find(charId);
    if (banner == banners.end()) return;
    headEffectB = std::make_shared<EffectInstance>(banner->second.imageId, x, headTopY, 1, -1, -1);
    headEffectB->expiresAt = Clock::currentTimeMillis() + int64_t{banner->second.seconds} * 1000;
  }
  headEffectB->update();
  headEffectB->x = x;
  headEffectB->y = headTopY;
  if (Clock::currentTimeMillis() < headEffectB->expiresAt) return;
  headEffectB.reset();
  banners.erase(charId);
}

// The step after a hold began, the character stands where the hold sets it down.
bool Char::updateSkillHold() {
  if (!skillHold) return false;
  if (holdTicks++ != 0) return true;
  holdTicks = 0;
  skillHold = false;
  x = holdTargetX;
  y = holdTargetY;
  stateArgX = stateArgY = stateTick = 0;
  if (holdKind == 1) {
    moveTarget.reset();
    teleportMark = false;
    if (isOwn) {
      sentX = x;
      sentY = y;
    }
  }
  AnimEffect::atPoint(holdKind == 1 ? 173 : 60, x, y, 1);
  state = standsOnGround() ? CharState::Stand : CharState::Fall;
  return true;
}

void Char::updateStunned() {
  if (everyNth(5)) AnimEffect::atPoint(113, x, y, 1);
  frame = 23;
  const int64_t now = Clock::currentTimeMillis();
  if (now - stunTickAt > 999) {
    stunTickAt = now;
    if (--stunSeconds < 0) {
      stunned = false;
      charge.limitMs = 0;
      if (isOwn) {
        inputLocked = false;
        WorldScreen::getInstance().whiteOut = false;
        WorldScreen::getInstance().flashFrame = 0;
      }
    }
  }
  if (TileMap::getInstance().tileTypeAtPixel(x, y) != 0) return;
  ++motionTicks;
  swing();
}

// The figure swings 10 pixels down and up again.
void Char::swing() {
  bobOffset += bobRising ? -1 : 1;
  if (++bobStep < 10) return;
  bobStep = 0;
  bobRising = !bobRising;
}

void Char::updateSpecialPose() {
  inputLocked = true;
  frame = 17;
  if (everyNth(5)) {
    AnimEffect::atPoint(154, x, y - 10, 2);
    AnimEffect::atPoint(1, x, y + 10, 1);
  }
  if (++poseTicks >= longestPose()) specialPose = inputLocked = false;
}

void Char::stepCharge() {
  advanceHitMarks();
  stepSkillAnimation();
  teleportSteps.reset();
  moveTarget.reset();
}

bool Char::isChargeOver() const {
  const int64_t charged = Clock::currentTimeMillis() - charge.startedAt;
  return charged > LONGEST_CHARGE || charged > charge.limitMs;
}

void Char::updateBeamCharge() {
  const bool onGround = standsOnGround();
  stepCharge();
  frame = !onGround && race != 2 ? 12 : 17;
  showBeamCharge();
  if (isChargeOver()) return releaseBeam(!onGround);
  if (++poseTicks >= longestPose()) resetCharge();
}

void Char::showBeamCharge() const {
  const int middle = y - bodyHeight / 2;
  if (race == 2) {
    if (everyNth(3)) AnimEffect::atPoint(154, x, middle + 10, 1);
    if (everyNth(5))
      AnimEffect::atPoint(114, x + GameUtil::randomRange(-20, 20), y + GameUtil::randomRange(-20, 20), 1);
  } else if (race == 1 && everyNth(2)) {
    AnimEffect::atPoint(70, x - 18 * direction, middle + 8, 1);
    AnimEffect::atPoint(70, x + 23 * direction, middle + 15, 1);
  }
}

void Char::releaseBeam(bool inAir) {
  resetCharge();
  if (isOwn && race == 1) return useChargedSkill();
  if (race != 2) return;
  if (!isOwn) {
    startSkillAnimation(GameTables::getInstance().skillAnimation(charge.animIndex), inAir);
  } else if (currentSkill) {
    startSkillAnimation(GameTables::getInstance().skillAnimation(currentSkill->id), inAir);
    RequestService::instance().skillState(8);
  }
  if (!isDown()) WorldScreen::getInstance().wave.start();
}

// A skill that is refused after all ends the charge; otherwise its flight does.
void Char::useChargedSkill() {
  charge.isReleasing = true;
  if (currentSkill) useSkill(GameTables::getInstance().skillAnimation(currentSkill->id), !standsOnGround());
  if (!skillAnim) resetCharge();
}

void Char::updateBombCharge() {
  stepCharge();
  ++charge.ticks;
  if (TileMap::getInstance().tileTypeAtPixelHas(x, y - bodyHeight, Ceiling)) {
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
    charge.ofSphere = false;
    if (isOwn) {
      charge.sphereFlies = true;
      useChargedSkill();
    }
    return;
  }
  frame = 32;
  if (race == 0 && everyNth(3)) AnimEffect::atPoint(153, x, y - bodyHeight, 2);
  if (++poseTicks >= longestPose()) resetCharge();
}

void Char::updateNormalFrame() {
  if (isOwn) updateNearbyButton();
  if (hasShadow) findGround();
  if (inTransport) return;
  if (speech) speech->update();
  if (afterimageTicks > 0) --afterimageTicks;
  stepSkillAnimation();
  if (pet) followPet();
  if (const std::shared_ptr<Arrow> shot = arrow) shot->update();
  if (const std::shared_ptr<Dart> shot = skillFlight) shot->update();
  advanceHitMarks();

  if (tie.isTied) {
    if (everyNth(5)) playEffect(32, x, y + 24, 3, 5, 1);
  } else if (isDazed || isHypnotised) {
    return;
  } else if (tie.ties) {
    updateTying();
  } else {
    updateMovingFrame();
  }
}

// "Menu" over the focused player while the own character stands close by.
void Char::updateNearbyButton() {
  const GameCanvas& canvas = GameCanvas::getInstance();
  if (!canvas.isWidthAtLeast240) return;
  const TileMap& map = TileMap::getInstance();
  const CharPtr other = focus.character.lock();
  const bool possible = other && other->charId >= 0 && x > 100 && x < map.pixelWidth - 100 && !gateAtFeet() &&
                        !isPkModeThreeOrFour() && map.mapId != 51 && map.mapId != 52 &&
                        canvas.panel && !canvas.panel->commandList.empty() &&
                        !WorldScreen::getInstance().pendingDialog;
  if (!possible || std::abs(x - other->x) > 59 || std::abs(y - other->y) > 39) {
    nearbyButton.reset();
    return;
  }
  if (!nearbyButton)
    nearbyButton = std::make_shared<Command>(TextTable::getInstance().captionMenu,
                                             [] { WorldScreen::getInstance().openPlayerMenu(); });
  const WorldScreen::Shared& world = WorldScreen::shared();
  nearbyButton->x = other->x - world.camera.x;
  nearbyButton->y = other->y - other->bodyHeight - world.camera.y - 30;
}

void Char::updateTying() {
  const CharPtr other = tie.tiedChar.lock();
  const MobPtr mob = tie.tiedMob.lock();
  if ((other && other->isDown()) || (mob && mob->state == MobState::Dying)) stopHold();
  if (isOwn && state == CharState::Run && moveTarget) tie.letGo();
  frame = standsOnGround() ? 16 : 31;
}

void Char::updateMovingFrame() {
  if (hp > 0) regenerate();
  if (cameraFollows) aimCamera();
  if (isOwn) {
    if (updateOwn()) return;
  } else {
    updateRemote();
  }
  updateState();
  updateAfterState();
}

void Char::regenerate() {
  const GameCanvas& canvas = GameCanvas::getInstance();
  if (canvas.shortPulse) {
    for (const CharEffect& bonus : timedBonuses) {
      const int kind = bonus.tmpl->type;
      if (kind == 0 || kind == 12 || kind == 4 || kind == 17) hp += bonus.param;
      if (kind == 0 || kind == 12) mp += bonus.param;
      if (kind == 13) hp = std::max<int64_t>(1, hp - maxHp * 3 / 100);
    }
  }
  if (canvas.longPulse) {
    hp += std::max(0, hpRegen);
    mp += std::max(0, mpRegen);
  }
  hp = std::min(hp, maxHp);
  mp = std::min(mp, maxMp);
}

// The camera looks ahead of whom it follows.
void Char::aimCamera() const {
  Camera& camera = WorldScreen::shared().camera;
  camera.aimAt(x, y);
  if (!GameCanvas::getInstance().isWidthBelow320) camera.targetX += direction * (camera.width / 6);
}

// True when the server has been asked for another map.
bool Char::updateOwn() {
  const std::vector<CharPtr>& others = WorldScreen::shared().mapChars;
  if (focus.character && std::find(others.begin(), others.end(), focus.character.lock()) == others.end()) focus.character.reset();
  // The outermost column is never in the picture: only who leaves goes in there.
  constexpr int atGate = 10, inPicture = TileMap::tileSize;
  const TileMap& map = TileMap::getInstance();
  const int left = map.hasGateAt(0) ? atGate : inPicture;
  const int right = map.pixelWidth - (map.hasGateAt(map.pixelWidth) ? atGate : inPicture);
  if (x < left || x > right) {
    x = x < left ? left : right;
    vx = 0;
  }
  if (leaveThroughExit()) return true;
  if (state != CharState::Fall && std::abs(x - sentX) + std::abs(y - sentY) > 69 && y <= sentY) report();
  if (inputLocked) moveTarget.reset();
  if (moveTarget) walkToTarget();
  chooseFocus();
  return false;
}

// Asks for the next map when the feet are in an exit that is entered by touch.
bool Char::leaveThroughExit() {
  Shared& all = shared();
  if (all.exitRequested || !isAtTouchExit()) return false;
  report();
  RequestService& server = RequestService::instance();
  if (TileMap::getInstance().isRaceStartMap())
    server.requestGateChangeSpecial();
  else
    server.requestGateChange();
  all.autoMoving = all.exitRequested = true;
  GameCanvas::getInstance().clearKeyHold();
  GameCanvas::getInstance().clearKeyPressed();
  NoticeBox::showWait();
  return true;
}

void Char::walkToTarget() {
  const int targetX = moveTarget->x, targetY = moveTarget->y;
  if (std::abs(x - targetX) < 17 && std::abs(y - targetY) < 17) {
    x = (targetX + x) / 2;
    y = targetY;
    endWalk();
    vx = vy = 0;
    if (standsOnGround())
      state = CharState::Stand;
    else
      startFlying();
    report();
    return;
  }
  turnTo(targetX);
  if (standsOnGround())
    walkOnGround(targetX, targetY);
  else
    walkInAir(targetX, targetY);
}

void Char::endWalk() {
  moveTarget.reset();
  leaveAutoWalk();
  runPendingCommand();
}

void Char::walkOnGround(int targetX, int targetY) {
  const TileMap& map = TileMap::getInstance();
  state = CharState::Run;
  vx = speed * direction;
  vy = 0;
  if (std::abs(x - targetX) <= 10) {
    const int ahead = targetX + halfWidth * direction;
    if (y < targetY && (map.tileTypeAtPixelHas(ahead, y, Standable) ||
                        map.tileTypeAtPixelHas(ahead, y + halfHeight, Standable))) {
      state = CharState::Stand;
      vx = 0;
      endWalk();
      return;
    }
    SoundCues::instance().cueStep();
    state = CharState::Fly;
    x = targetX;
    vx = 0;
    vy = -5;
  }
  if (wallAhead(halfHeight)) {
    state = CharState::Fly;
    vx = speed * direction;
    vy = -5;
  }
}

// Up along a wall, and then over its edge; true while it does.
bool Char::climbHill() {
  const TileMap& map = TileMap::getInstance();
  const int below = y + halfHeight, nextStep = x + (halfWidth + 1) * direction;
  const bool isAtEdge =
      !map.tileTypeAtPixelHas(x, below, Standable) && map.tileTypeAtPixelHas(nextStep, below, Standable);
  const bool isAtWall = wallAhead(0);
  if (!isAtWall && !isAtEdge) return false;
  state = CharState::Fly;
  vx = speed * direction;
  vy = isAtWall ? -5 : 0;
  return true;
}

void Char::walkInAir(int targetX, int targetY) {
  if (std::abs(x - targetX) > halfWidth && climbHill()) return;
  if (targetY < y + 10) {
    state = CharState::Fly;
    vy = -5;
    if (std::abs(y - targetY) <= 10) {
      y = targetY;
      vy = 0;
    }
    vx = std::abs(x - targetX) < 11 ? 0 : speed * direction;
    return;
  }
  if (state == CharState::Run || state == CharState::Fly) vy = 0;
  state = CharState::Fall;
  if (!wallAhead(halfHeight)) return;
  vx = vy = 0;
  endWalk();
}

void Char::updateRemote() {
  checkAlone();
  if (state != CharState::RemoteStand && state != CharState::Stand) return;
  if (!moveTarget) {
    takeNextMove();
    return;
  }
  const bool inAir = prevState == CharState::Fly || prevState == CharState::Jump;
  if (inAir && !standsOnGround() && !moveQueue.empty()) return takeNextMove();
  const int targetX = moveTarget->x, targetY = moveTarget->y;
  if (std::abs(targetX - x) <= 16 && std::abs(targetY - y) <= 24) {
    x = targetX;
    y = targetY;
    moveTarget.reset();
    if (standsOnGround()) {
      stateArgY = 0;
      state = CharState::Stand;
      landingDust();
    } else {
      vy = stateTick = 0;
      state = CharState::Fall;
    }
    takeNextMove();
  } else if (frame == 8 && !moveQueue.empty()) {
    takeNextMove();
  } else {
    approach(targetX, targetY);
  }
}

// Hurries to a move that a newer one has interrupted.
void Char::approach(int targetX, int targetY) {
  static constexpr int fastest = 12;
  const auto hurry = [](int from, int to) { return from + std::clamp((to - from) / 2, -fastest, fastest); };
  x = hurry(x, targetX);
  if (y == targetY) {
    frame = GameCanvas::getInstance().gameTick / 2 % 5 + 2;
  } else if (y < targetY) {
    frame = 12;
    vy = std::max(vy, 0);
    y += vy;
    if (standsOnGround()) landingDust();
    if (++vy >= 17) y = (y + targetY) / 2;
  } else {
    frame = 7;
    y = hurry(y, targetY);
  }
}

void Char::takeNextMove() {
  if (moveQueue.empty()) return;
  const MoveStep move = moveQueue.front();
  moveQueue.erase(moveQueue.begin());
  moveTarget = std::make_unique<MoveStep>(move);
  if (move.x != x) turnTo(move.x);
  const TileMap& map = TileMap::getInstance();
  const int distance = std::abs(x - move.x);
  if (move.kind == MoveStep::FallThere) {
    state = CharState::Fall;
    vx = direction * distance / 9;
    vy = 0;
  } else if (move.kind == MoveStep::JumpThere && map.tileTypeAtPixelHas(x, y + 23, Standable)) {
    state = CharState::Jump;
    landingDust();
    vx = direction * distance / 10;
    vy = -10;
  } else if (move.kind == MoveStep::RunThere && map.tileTypeAtPixelHas(x, y + 12, Standable)) {
    state = CharState::Run;
    vx = direction * speed;
    vy = 0;
  } else if (move.kind == MoveStep::RunThere || move.kind == MoveStep::JumpThere) {
    stateTick = stateArgX = 0;
    state = CharState::Fly;
    vx = (move.x - x) / 10;
    vy = (move.y - y) / 10;
  } else {
    x = move.x;
    y = move.y;
    moveTarget.reset();
  }
}

void Char::updateState() {
  switch (state) {
    case CharState::Stand: return updateStand();
    case CharState::Run: return updateRun();
    case CharState::Jump: return updateJump();
    case CharState::Fall: return updateFall();
    case CharState::Dying: return updateDying();
    case CharState::RemoteStand: return updateRemoteStand();
    case CharState::Leap: return updateLeap();
    case CharState::Fly: return updateFly();
    case CharState::Glide: return updateGlide();
    case CharState::Dead: return breathe();
    case CharState::Return: return updateReturn();
  }
}

void Char::breathe() {
  stateTick = stateTick >= 30 ? 0 : stateTick + 1;
  frame = stateTick % 15 > 4 ? 1 : 0;
}

void Char::updateAfterState() {
  if (hurtTicks > 0) {
    --hurtTicks;
    frame = 23;
  }
  if (pendingDeathX != 0 || pendingDeathY != 0) {
    startDying(pendingDeathX, pendingDeathY);
    pendingDeathX = pendingDeathY = 0;
  }
  if (!updateTeleport() && state != CharState::Fly) bobOffset = 0;
  if (charging) updateCharging();
  if (risingOut) updateRisingOut();
  updateMount();
  updateBodyEffects();
  updateIdleAnim();
  headAnimTick = isAnimatedHead(outfit.head) && headAnimTick < 10000 ? headAnimTick + 1 : 0;
}

// True when the own character has just appeared in the air.
bool Char::updateTeleport() {
  if (!teleportSteps) return false;
  if (teleportSteps->step == 0) AnimEffect::onCharacter(60, self(), 1);
  if (teleportSteps->step < 10) {
    ++teleportSteps->step;
    return false;
  }
  x = teleportSteps->x;
  y = teleportSteps->y;
  teleportSteps.reset();
  AnimEffect::onCharacter(60, self(), 1);
  if (!isOwn) return false;
  if (standsOnGround()) {
    report();
    return false;
  }
  state = CharState::Fall;
  bobOffset = 0;
  return true;
}

// The skill that restores HP and MP pays once a second.
void Char::updateCharging() {
  frame = 17;
  if (everyNth(4)) AnimEffect::atPoint(1, x, y + Canvas::shared().spriteOffsetY, 1);
  if (!isOwn || !currentSkill) return;
  const int64_t now = Clock::currentTimeMillis();
  if (now - charge.startedAt <= 999) return;
  charge.startedAt = now;
  const int64_t gainedHp = maxHp * currentSkill->damage / 100, gainedMp = maxMp * currentSkill->damage / 100;
  hp += gainedHp;
  mp += gainedMp;
  const TextTable& texts = TextTable::getInstance();
  const int top = y - bodyHeight - 20;
  if (hp < maxHp)
    WorldScreen::shared().floatTexts.add("+" + std::to_string(gainedHp) + " " + texts.hpWord, x, top, 0, -2,
                                         TextFont::FLY_HP);
  if (mp < maxMp)
    WorldScreen::shared().floatTexts.add("+" + std::to_string(gainedMp) + " " + texts.kiWord, x, top, 0, -2,
                                         TextFont::FLY_MP);
  RequestService::instance().skillState(2);
}

void Char::updateRisingOut() {
  state = CharState::Jump;
  vy = -8;
  if (isOwn) shared().autoMoving = true;
  if (y > TileMap::getInstance().pixelHeight - 240) return;
  risingOut = false;
  if (isOwn) {
    shared().autoMoving = false;
    state = CharState::Fall;
  } else {
    vy = 0;
    state = CharState::Stand;
  }
}
