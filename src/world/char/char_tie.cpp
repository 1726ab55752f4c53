/*
 * Ties a target by setting its isTied and keeping a weak pointer to it as the rope, which
 * updateTying checks each step and paintRope draws.
 */
#include "graphics/canvas.h"
#include "world/char/char.h"

// Who ties somebody up stands still and holds the rope.

void Char::tieUp(const MapTargetPtr& target) {
  target->isTied = true;
  turnTo(target->targetX());
  rope = target;
}

// Needs a rope that still points at something, as updateNormalFrame checks first. The own
// character also lets go by running towards a moveTarget.
void Char::updateTying() {
  const bool isOver = !rope->isTied || !rope->canBeChosen();
  if (isOver || (isOwn && state == CharState::Run && moveTarget)) rope.reset();
  frame = standsOnGround() ? 16 : 31;
}

void Char::paintRope(Canvas& g) const {
  const MapTargetPtr tied = rope.lock();
  if (!tied) return;
  g.setColor(0xF6F900);
  // Runs from mid-body to mid-body, because y grows downwards from the head to the feet.
  g.drawLine(x, y - bodyHeight / 2, tied->targetX(), tied->targetY() - tied->targetHeight() / 2);
}
