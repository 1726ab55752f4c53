#include <algorithm>
#include <cstdlib>
#include <utility>

#include "net/requests/open_orders.h"
#include "net/session/session.h"
#include "panel/panel_screen.h"
#include "play/info_ticker.h"
#include "play/mod/shortcut_keys.h"
#include "play/timed_prompt.h"
#include "play/world_screen.h"
#include "ui/chat_text_field.h"
#include "ui/command.h"
#include "ui/game_canvas.h"
#include "world/char/own_char.h"
#include "world/effects/screen_effects.h"
#include "world/mob/mob.h"
#include "world/skill/skill.h"
#include "world/skill/skill_bar.h"

// The keys of the world. All of them, and who takes them:
//   arrows         walk, jump, fly; 1 and 3 jump aside while they use no skill   here
//   1 to 9, 0      the skills of the bar                                         here
//   space, r, y    eat a bean, open the chat, answer what has just come          here
//   Return         attack, talk or pick up; twice: go on attacking               focus_actions.cpp
//   Tab, F2        point at the next thing                                       focus_actions.cpp
//   q              pick up the nearest thing, and stop wheel and crystallizing   focus_actions.cpp and
//                                                                                mod/shortcut_keys.cpp
//   other letters  menu, jumps and actions of the automation                     mod/shortcut_keys.cpp
//                  its switches                                                  mod/switches.cpp
//   any letter     the answer to the creature with a picture of letters          mob_captcha.cpp

namespace {

GameCanvas& canvas() { return GameCanvas::instance(); }
bool take(int slot) { return std::exchange(canvas().keyPressed[slot], false); }
bool isHeld(int slot) { return canvas().keyHold[slot]; }

// 1 and 3 jump to the left and to the right while their slots of the skill bar are empty.
enum Diagonal { UP_LEFT = 1, UP_RIGHT = 3 };
bool isHeld(Diagonal digit) {
  return canvas().keyHold[digit] && !WorldScreen::instance().captcha.isShown() &&
         !SkillBar::instance().shown()[digit - 1];
}

constexpr int DIAGONAL_SPEED = 4;

void jump(OwnChar& own) {
  own.vy = Char::JUMP_SPEED;
  own.state = CharState::Jump;
}

// From the air. The server is told the place only when that is far from the last one it knows.
void jumpAgain(OwnChar& own) {
  own.autoAttackArmed = false;
  own.reportIfFar();
  jump(own);
}

// The first step to the other side only turns the character. True for that one.
bool turnTo(OwnChar& own, int direction) {
  own.autoAttackArmed = false;
  if (own.direction == direction) return false;
  own.direction = direction;
  return true;
}

int heldDirection() { return isHeld(KeyCodes::LEFT) ? -1 : isHeld(KeyCodes::RIGHT) ? 1 : 0; }

void moveStanding(OwnChar& own) {
  if (isHeld(KeyCodes::UP)) {
    if (!own.takesMoves()) return;
    own.reportPlace();
    own.vx = 0;
    jump(own);
  } else if (const int direction = heldDirection()) {
    if (!turnTo(own, direction) && own.takesMoves()) {
      if (own.x != own.sentX) own.reportPlace();
      own.state = CharState::Run;
      own.vx = direction * own.speed;
    }
    own.rope.reset();
  }
}

void moveRunning(OwnChar& own) {
  if (isHeld(KeyCodes::UP) || isHeld(UP_LEFT)) {
    own.reportPlace();
    if (!isHeld(KeyCodes::UP)) {
      own.direction = -1;
      own.vx = -DIAGONAL_SPEED;
    }
    jump(own);
  } else if (const int direction = heldDirection()) {
    if (!turnTo(own, direction)) own.vx = direction * own.speed;
  }
}

void moveJumping(OwnChar& own) {
  constexpr int longestLift = 7, liftSpeed = -7, slowest = -3;
  own.autoAttackArmed = false;
  const bool left = isHeld(KeyCodes::LEFT) || isHeld(UP_LEFT);
  const bool right = isHeld(KeyCodes::RIGHT) || isHeld(UP_RIGHT);
  const int direction = left ? -1 : right ? 1 : 0;
  if (direction != 0 && !turnTo(own, direction)) own.vx = direction * own.speed;
  const bool up = isHeld(KeyCodes::UP) || isHeld(UP_LEFT) || isHeld(UP_RIGHT);
  if (!up || !own.canFly || own.mp <= 0 || own.liftSteps > longestLift || own.vy < slowest) return;
  own.liftSteps++;
  own.vy = liftSpeed;
}

void moveFalling(OwnChar& own) {
  constexpr int stepsToGlide = 5, fastFall = 6;
  if (isHeld(KeyCodes::UP) && own.canFly && own.mp > 0) return jumpAgain(own);
  const int direction = heldDirection();
  if (direction == 0) return;
  if (!turnTo(own, direction)) {
    own.steeredSteps++;
    own.vx = direction * own.speed;
  }
  if (own.steeredSteps <= stepsToGlide || own.vy <= fastFall) return;
  own.state = CharState::Fly;
  own.vy = own.steeredSteps = 0;
}

void moveFlying(OwnChar& own) {
  if (!own.canFly || own.mp <= 0) return;
  if (isHeld(KeyCodes::UP)) return jumpAgain(own);
  const int direction = heldDirection();
  if (direction != 0 && !turnTo(own, direction)) own.vx = direction * (own.speed + 1);
}

}  // namespace

void WorldScreen::updateKey() {
  OwnChar& own = Char::getOwnChar();
  if (canvas().lastTypedKey == 'r' && !captcha.isShown()) {  // whatever the character waits for
    canvas().lastTypedKey = 0;
    return ChatTextField::instance().open();
  }
  if (canvas().waitingPicture || OpenOrders::instance().isBlocking()) return;
  if (isPassenger()) {
    shared().buttons.updateForPassenger();
    return canvas().clearKeyPressed();  // or they would act on arrival
  }

  shared().buttons.update();
  focusActions.takeKeys();
  performSoftKeys(left, center, right);
  if (own.moveTarget && std::ranges::count(canvas().keyPressed, true) > 0) own.dropMoveTarget();
  if (canvas().isCovered() || own.isMovedByOthers() || own.isDoomed()) return;

  takeShortcuts();
  mapTouch.drag();
  mapTouch.tap();
  nearbyButton.tap();
  if (own.skillPlay.anim) return;
  takeTypedKey();
  moveByKeys();
  canvas().clearKeyPressed();
  focusActions.usedSkill = false;
}

bool WorldScreen::isPassenger() {
  const OwnChar& own = Char::getOwnChar();
  return own.inTransport || own.script.isPlaying || Session::instance().isHeld;
}

void WorldScreen::takeShortcuts() {
  int& typed = canvas().lastTypedKey;
  if (take(KeyCodes::STAR) || typed == ' ') {
    Char::getOwnChar().eatBean();
    if (typed == ' ') typed = 0;
    canvas().keyPressed.fill(false);
  }
  if (captcha.isShown()) return;
  if (!canvas().keyPressed[KeyCodes::HASH] && typed != 'y') return;
  if (!answerNewest()) return;
  if (typed == 'y') typed = 0;
  canvas().keyPressed.fill(false);
}

// The open question of the server, else the chat message that has just come.
bool WorldScreen::answerNewest() {
  if (const auto prompt = timedPrompt) {
    if (!prompt->isNew()) prompt->accept->perform();
  } else if (InfoTicker::chat().bubble.current) {
    PanelScreen::instance().open(PanelScreen::TYPE_MESSAGES);
    PanelScreen::instance().show();
  } else {
    return false;
  }
  return true;
}

void WorldScreen::takeTypedKey() {
  const int typed = std::exchange(canvas().lastTypedKey, 0);
  if (typed == 0) return;
  if (captcha.isShown()) return captcha.type(typed);
  for (int i = 0; i < 10; i++) {
    const int digit = (i + 1) % 10;  // the slots lie as the keys do: 1 to 9, then 0
    if (!canvas().keyPressed[digit]) continue;
    if (Skill* skill = SkillBar::instance().shown()[i]) focusActions.useSkill(skill);
    return;
  }
  pressShortcutKey(typed);
}

void WorldScreen::moveByKeys() {
  OwnChar& own = Char::getOwnChar();
  if (own.state != CharState::Jump) own.liftSteps = 0;
  if (own.state != CharState::Fall) own.steeredSteps = 0;
  const bool isStanding = own.state == CharState::Stand;
  const bool takesKeys = isStanding ? !focusActions.usedSkill
                                    : own.state == CharState::Run || own.state == CharState::Jump ||
                                          own.state == CharState::Fall || own.state == CharState::Fly;
  if (takesKeys) {
    if (take(KeyCodes::FIRE)) focusActions.fire(!isStanding);
    switch (own.state) {
      case CharState::Stand:
        moveStanding(own);
        break;
      case CharState::Run:
        moveRunning(own);
        break;
      case CharState::Jump:
        moveJumping(own);
        break;
      case CharState::Fall:
        moveFalling(own);
        break;
      case CharState::Fly:
        moveFlying(own);
        break;
    }
  }
  if (take(KeyCodes::DOWN)) own.hoverTicks = 0;
}

bool WorldScreen::isCharBusy() const {
  const OwnChar& own = Char::getOwnChar();
  return own.charge.isGrowing() || own.transformPose || own.stun.isOn ||
         ScreenEffects::instance().wave.isOn();
}
