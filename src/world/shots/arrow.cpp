/*
 * Flies a short shot at whatever its caster has in focus, then fires the caster's attack. Each
 * update() reads the focus anew, so the arrow follows a change of target, and it ends in finish()
 * on a hit, when life runs out or when the target is gone. The static functions turn an angle into
 * a direction, a picture and a transform; HomingFlight uses them too.
 */
#include "world/shots/arrow.h"

#include <array>
#include <cstdlib>

#include "base/game_util.h"
#include "graphics/anchor.h"
#include "graphics/small_image_table.h"
#include "world/char/char.h"
#include "world/mob/mob.h"
#include "world/shots/arrow_style.h"

namespace {

// Each direction begins where the one before ends; the first one also takes what is left of the circle.
constexpr std::array<int, 16> UPPER_BOUNDS{15,  37,  52,  75,  105, 127, 142, 165,
                                           195, 217, 232, 255, 285, 307, 322, 345};
constexpr std::array<int, 16> TRANSFORMS{0, 0, 0, 7, 6, 6, 6, 2, 2, 3, 3, 4, 5, 5, 5, 1};

// Half or a quarter of the way that is left; the last few pixels at once.
void approach(int& position, int target, int& frac, int shift) {
  const int way = target - position;
  if (std::abs(way) <= 4) {
    position = target;
    return;
  }
  // With 41 pixels left and a shift of 4, moved is 164: the position gains 10, and the remaining 4
  // sixteenths wait in frac for the next update.
  const int moved = frac + 4 * way;
  position += moved >> shift;
  frac = moved & 15;
}

}  // namespace

int Arrow::directionOf(int angle) {
  for (int direction = 0; direction < 16; ++direction)
    if (angle <= UPPER_BOUNDS[direction]) return direction;
  // Angles above 345 close the circle and point right again.
  return 0;
}

int Arrow::imageOf(int direction) {
  static constexpr std::array<int, 4> images{0, 1, 2, 1};
  return images[direction % 4];
}

int Arrow::transformOf(int direction) { return TRANSFORMS[direction]; }

Arrow::Arrow(const CharPtr& caster, const ArrowStyle& style, int x, int y)
    : ax(x), ay(y), caster_(caster), style_(style) {}

void Arrow::update() {
  const CharPtr caster = caster_.lock();
  if (!caster) return;
  const MapTargetPtr target = caster->focus.attackTarget();
  if (!target) return finish(*caster);
  const MobPtr mob = caster->focus.mob.lock();
  const CharPtr other = caster->focus.character.lock();
  // Relies on the focus holding a character whenever there is a target but no mob.
  const int width = mob ? mob->bodyWidth : other->bodyWidth,
            height = mob ? mob->bodyHeight : other->bodyHeight;
  targetX = target->targetX();
  targetY = target->targetY() - height / 4;
  const int shift = targetX - ax + targetY - ay < 60 ? 3 : 4;  // no distance: to the left it closes in faster
  approach(ax, targetX, fracX_, shift);
  approach(ay, targetY, fracY_, shift);
  // The tolerance grows with the body: 40 by 60 pixels allow 10 sideways and 15 up or down.
  const bool hits = std::abs(ax - targetX) <= width / 4 && std::abs(ay - targetY) <= height / 4;
  if (--life <= 0 || hits) finish(*caster);
}

void Arrow::finish(Char& caster) {
  // This may free the arrow, so no member may be touched from here on.
  caster.arrow.reset();
  caster.fireAttack();
}

void Arrow::paint(Canvas& g) const {
  const int direction = directionOf(GameUtil::angle(targetX - ax, ay - targetY));
  SmallImageTable::paint(g, style_.images[imageOf(direction)], ax, ay, transformOf(direction),
                         Anchor::CENTER);
}
