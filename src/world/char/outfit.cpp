/*
 * Merges and completes the part numbers of a figure, then paints it from the pose of one frame.
 */
#include "world/char/outfit.h"

#include "net/race.h"
#include "world/char/body_part.h"

bool Outfit::hasBackItem() const {
  constexpr int nothing = 255;
  return back >= 0 && back != nothing;
}

void Outfit::change(const Outfit& parts) {
  if (parts.head != -1) head = parts.head;
  if (parts.body != -1) body = parts.body;
  if (parts.leg != -1) leg = parts.leg;
  if (parts.back != -1) back = parts.back;
}

void Outfit::completeFor(int race) {
  if (body == -1) body = Race::bareBody(race);
  if (leg == -1) leg = Race::bareLegs(race);
}

void Outfit::paint(Canvas& g, int x, int y, int direction, int frame) const {
  const FramePose& pose = framePose(frame);
  const Side side(direction);
  // The order is the layering: the legs go over the head and the body goes over both.
  paintPart(g, head, pose.head, x, y, side);
  paintPart(g, leg, pose.leg, x, y, side);
  paintPart(g, body, pose.body, x, y, side);
}
