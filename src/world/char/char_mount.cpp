#include "world/char/char.h"

// The mount under a character: called, ridden, painted. How it flies is its own matter (mount.cpp).

void Char::checkCallMount() {
  if (mount.isAtHand) mount.comeTo(*this);
}

void Char::updateMount() {
  const bool isCarried = mount.isRidden();
  mount.update(*this);
  if (!isCarried) return;
  frame = stateTick % 15 > 4 ? 1 : 0;
  powerSparkles();
}

void Char::paintMount(Canvas& g, bool front) {
  if (!mount.isInView(*this)) return;
  const int pictureId = mount.pictureId();
  mount.paint(g, *this, front,
              pictureId < 0 ? nullptr : namedStrip(front ? MountFront : MountBack, pictureId));
}
