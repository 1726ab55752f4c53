#include "graphics/canvas.h"
#include "ui/game_canvas.h"
#include "world/char/char.h"
#include "world/effects/effect_id.h"
#include "world/effects/play_effect.h"
#include "world/mob/mob.h"

// Who ties somebody up stands still and holds the rope.

void Char::linkToChar(const CharPtr& tied) {
  tie.tiedChar = tied;
  turnTo(tied->x);
  tie.ties = true;
}

void Char::linkToMob(const MobPtr& tied) {
  tie.tiedMob = tied;
  turnTo(tied->x);
  tie.ties = true;
}

void Char::stopHold() {
  if (!tie.ties) tie.isTied = false;
  tie.letGo();
}

void Char::updateTied() const {
  if (everyNth(5)) playEffect(EffectId::ROPE, x, y + 24, 3, 5);
}

void Char::updateTying() {
  const CharPtr other = tie.tiedChar.lock();
  const MobPtr mob = tie.tiedMob.lock();
  const bool hasLeft = !other && !mob;
  if (hasLeft || (other && other->isDown()) || (mob && mob->state == MobState::Dying)) stopHold();
  if (isOwn && state == CharState::Run && moveTarget) tie.letGo();
  frame = standsOnGround() ? 16 : 31;
}

// The lines to whom it ties up.
void Char::paintLinks(Canvas& g) const {
  g.setColor(0xF6F900);
  const int middle = y - bodyHeight / 2;
  if (const CharPtr other = tie.tiedChar.lock())
    g.drawLine(x, middle, other->x, other->y - other->bodyHeight / 2);
  if (const MobPtr mob = tie.tiedMob.lock()) g.drawLine(x, middle, mob->x, mob->y - mob->bodyHeight / 2);
}
