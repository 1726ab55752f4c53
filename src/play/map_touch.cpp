#include "play/map_touch.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

#include "base/clock.h"
#include "graphics/canvas.h"
#include "net/anim_id.h"
#include "play/analog_stick.h"
#include "play/timed_prompt.h"
#include "play/world_screen.h"
#include "ui/chat_text_field.h"
#include "ui/command.h"
#include "ui/game_canvas.h"
#include "world/camera.h"
#include "world/char/own_char.h"
#include "world/effects/anim_effect.h"
#include "world/item/ground_item.h"
#include "world/map/hint_popup.h"
#include "world/map/tile_map.h"
#include "world/map_things.h"
#include "world/mob/mob.h"
#include "world/npc/npc_char.h"
#include "world/player_options.h"

namespace {

GameCanvas& canvas() { return GameCanvas::instance(); }

bool isFocused(const MapTargetPtr& target) {
  const OwnChar& own = Char::getOwnChar();
  return target == own.focus.mob.lock() || target == own.focus.item.lock() ||
         target == own.focus.npc.lock() || target == own.focus.character.lock();
}

bool isTalkFocus(const MapTargetPtr& target) {
  return target && target == Char::getOwnChar().focus.npc.lock();
}

// In a duel, a tap on anybody else is one on the ground.
bool isBystander(const MapTargetPtr& target) {
  const OwnChar& own = Char::getOwnChar();
  const CharPtr opponent = own.focus.character.lock();
  if (!own.isInDuel() || !opponent || target == opponent || target == opponent->pet) return false;
  const auto character = std::dynamic_pointer_cast<Char>(target);
  return character && character->fightMode != FightMode::EVERYBODY && !character->isInDuel();
}

// Looks for ground from y on, a tile at a time; the top of its tile, or -1.
int findGround(int x, int y, int step, int depth) {
  const TileMap& map = TileMap::instance();
  for (int gone = 0; gone < depth; gone += TileMap::TILE_SIZE, y += step) {
    if (step > 0 && y >= map.pixelHeight - TileMap::TILE_SIZE) return -1;
    if (map.tileTypeAtPixelHas(x, y, Standable)) return TileMap::snapToTile(y);
  }
  return -1;
}

struct Hit {
  MapTargetPtr target;
  int distance = 0;
};

// Looks in the list for a thing under the point that is nearer to it than the best one so far.
template <class T>
void findNearest(const std::vector<std::shared_ptr<T>>& list, int x, int y, Hit& best) {
  constexpr int margin = 30;
  for (const std::shared_ptr<T>& target : list) {
    if (!target->canBeChosen() || static_cast<MapTargetPtr>(target) == Char::getOwnChar().pet) continue;
    const int footX = target->targetX(), footY = target->targetY();
    const int left = footX - target->targetWidth() / 2 - margin;
    const bool isUnder = x >= left && x <= left + target->targetWidth() + 2 * margin &&
                         y >= footY - target->targetHeight() - margin && y <= footY + margin;
    const int distance = std::abs(x - footX) + std::abs(y - footY);
    if (isUnder && (!best.target || distance < best.distance)) best = {target, distance};
  }
}

// Whoever talks can be tapped through a crowd. Beside that figure the nearest one counts.
MapTargetPtr objectAt(int x, int y) {
  const MapThings& things = MapThings::instance();
  Hit best;
  findNearest(things.mobs, x, y, best);
  const bool hitsMob = best.target != nullptr;
  findNearest(things.npcs, x, y, best);
  const auto isOn = [x](const MapTarget& target) {
    return std::abs(x - target.targetX()) <= target.targetWidth() / 2;
  };
  if (best.target && !hitsMob && isOn(*best.target)) return best.target;
  findNearest(things.items, x, y, best);
  findNearest(things.chars, x, y, best);
  return best.target;
}

bool tapPopup(int x, int y) {
  constexpr int highlightSteps = 10, lowestTopPopup = 24;
  for (const auto& popup : HintPopup::shared().popups) {
    const int top = popup->shownTop();
    const bool isUnder =
        x >= popup->left && x <= popup->left + popup->boxWidth && y >= top && y <= top + popup->boxHeight;
    if (!isUnder) continue;
    const bool leadsOutAtTop = popup->top <= lowestTopPopup && TileMap::instance().isBottomExitMap();
    if (leadsOutAtTop && Char::getOwnChar().fightMode != FightMode::PEACE) return false;
    if (!popup->visible || !popup->command) continue;
    popup->setHighlight(highlightSteps);
    return true;
  }
  return false;
}

}  // namespace

// A tap selects the thing under it at once. In the next step the player walks there, unless the tap was on
// the thing in focus and has acted on it. A second tap soon after acts on what lay under the first one, even
// if the picture has moved since, and the finger with it.
void MapTouch::tap() {
  constexpr int doubleTapTime = 500;
  const WorldScreen& screen = WorldScreen::instance();
  if (screen.isCharBusy() || screen.captcha.isPointerOnRow()) return;

  const int64_t now = Clock::currentTimeMillis();
  if (std::exchange(canvas().tapTime, 0) != 0) {
    if (!tapHitFocus_) {
      tapGround();
      canvas().pointerReleased = false;
    }
    lastTap_ = now;
  }
  if (!canvas().isClick()) return;
  const Camera& camera = Camera::instance();
  // Only whom the player has chosen, or he would talk to somebody whom he just taps his way past.
  const bool hasChosen = Char::shared().focusLock;
  if (now - lastTap_ < doubleTapTime &&
      (doubleTap(tapCameraX_, tapCameraY_) || (hasChosen && doubleTap(camera.x, camera.y)))) {
    lastTap_ = now;
    canvas().pointerReleased = false;
    return;
  }
  tapHitFocus_ = select(canvas().pointerX + camera.x, canvas().pointerY + camera.y);
  canvas().tapTime = now;
  tapCameraX_ = camera.x;
  tapCameraY_ = camera.y;
  canvas().pointerReleased = false;
}

bool MapTouch::select(int x, int y) {
  const MapTargetPtr target = objectAt(x, y);
  if (!target || !Camera::instance().showsColumn(target->targetX(), Camera::BESIDE)) return false;
  OwnChar& own = Char::getOwnChar();
  if (isBystander(target) || (isTalkFocus(target) && TileMap::instance().hasSpectators())) {
    walkTo(x, y);
    return false;
  }
  if (target == own.focus.mob.lock() || target == own.focus.item.lock()) {
    WorldScreen::instance().focusActions.act(target);
    return true;
  }
  if (own.isStriking()) return false;
  own.setFocus(target);
  target->onChosen();
  return false;
}

void MapTouch::tapGround() {
  const int x = canvas().pointerX + tapCameraX_, y = canvas().pointerY + tapCameraY_;
  if (!tapPopup(x, y)) walkTo(x, y);
}

bool MapTouch::doubleTap(int cameraX, int cameraY) {
  const int x = canvas().pointerX + cameraX, y = canvas().pointerY + cameraY;
  const MapTargetPtr target = objectAt(x, y);
  if (!target) return tapPopup(x, y);
  if (!isFocused(target)) return false;  // the first tap has selected something else
  const auto mob = std::dynamic_pointer_cast<Mob>(target);
  const bool mayAct = !mob || Char::getOwnChar().canAttackMob(mob);
  WorldScreen& screen = WorldScreen::instance();
  if (mayAct && FocusActions::stopUnderCeiling(target)) return false;
  if (mayAct && screen.captcha.isShown() && !isTalkFocus(target)) return false;
  const bool walksOnly =
      !mayAct || isBystander(target) || (isTalkFocus(target) && TileMap::instance().hasSpectators());
  walksOnly ? walkTo(x, y) : screen.focusActions.act(target);
  return true;
}

void MapTouch::setGoal(int x, int y) {
  goalX_ = x;
  goalY_ = y;
}

void MapTouch::walkTo(int x, int y) {
  constexpr int edge = 48, besideFeet = 12, flyUpTicks = 20;
  const WorldScreen::Shared& world = WorldScreen::shared();
  if (world.buttons.stick && world.buttons.stick->isPointerInZone()) return;
  // Whoever taps a name over a head walks to the feet below it.
  if (const auto person = std::dynamic_pointer_cast<Char>(objectAt(x, y))) y = std::max(y, person->y);
  OwnChar& own = Char::getOwnChar();
  const TileMap& map = TileMap::instance();
  const int end = map.pixelWidth;
  const bool leavesLeft = x < edge && map.hasGateAt(0), leavesRight = x > end - edge && map.hasGateAt(end);
  const int goal = leavesLeft ? 0 : leavesRight ? end : x;
  setGoal(x, y);
  own.hoverTicks = 0;
  if (own.y < y && std::abs(goal - own.x) < besideFeet) return;

  // Who can fly stays in the air or water where the finger was, unless there is ground close by.
  const bool isEarth = (map.tileTypeAtPixel(x, y) & (Standable | BlockLeft | BlockRight)) != 0;
  const bool staysUp = own.canFly && own.mp > 0 && !isEarth && !leavesLeft && !leavesRight;
  const int depth = staysUp ? 0 : 1000;
  int ground = findGround(x, y, TileMap::TILE_SIZE, depth + 60);
  if (ground == -1) ground = findGround(x, y, -TileMap::TILE_SIZE, depth + 40);
  if (ground != -1) goalY_ = ground;
  own.hoverTicks = ground == -1 && goalY_ < own.y - 50 ? flyUpTicks : 0;

  own.lowerWeapon();
  own.rope.reset();
  own.moveTo(goal, goalY_);
  own.turnTo(goal);
  own.showMoveMarker = true;
}

void MapTouch::markFocus(const MapTargetPtr& target) {
  if (!target || markerPause_ >= 1) return;
  markerPause_ = 10;
  const OwnChar& own = Char::getOwnChar();
  const int distance = std::abs(own.x - target->targetX());
  const int plays = distance < 81 ? 1 : distance < 201 ? 2 : distance <= 400 ? 3 : 4;
  const CharPtr character = own.focus.character.lock();
  const bool isEnemy =
      target == own.focus.mob.lock() || (target == character && own.canAttackChar(character));
  if (!isEnemy && !isFocused(target)) return;
  AnimEffect::atPoint(isEnemy ? AnimId::FOE : AnimId::FRIEND, target->targetX(), target->targetY(), plays);
}

void MapTouch::update() {
  constexpr int plays = 3;
  if (markerPause_ > 0) markerPause_--;
  if (!std::exchange(Char::getOwnChar().showMoveMarker, false)) return;
  const MapTargetPtr target = objectAt(goalX_, goalY_);
  if (target && !(isTalkFocus(target) && TileMap::instance().hasSpectators())) return;
  AnimEffect::atPoint(AnimId::GOAL, goalX_, goalY_ + Canvas::shared().spriteOffsetY / 2, plays);
}

void MapTouch::drag() {
  const GameCanvas& canvas = GameCanvas::instance();
  if (PlayerOptions::instance().hasStick) return;
  const bool isPulled = canvas.dragActive && canvas.pointerDown && !canvas.pointerClick;
  Char::getOwnChar().cameraFollows = !isPulled;
  // Also noted while the press may still be a tap, or the picture would jump when it becomes a pull.
  const auto from = std::exchange(finger_, std::nullopt);
  if (canvas.pointerDown) finger_ = {canvas.pointerX, canvas.pointerY};
  if (isPulled && from) Camera::instance().drag(finger_->x - from->x, finger_->y - from->y);
}
