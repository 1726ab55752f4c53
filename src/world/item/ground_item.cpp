/*
 * Moves and paints the items on the map. A dropped item hops, then comes down to its place; one
 * that is picked up flies to its destination and takes itself off the map there. Aura items also
 * have a ring of points computed once, around which a spark travels. Each update advances position
 * and blinking by one step, and the paint methods only read them.
 */
#include "world/item/ground_item.h"

#include <array>

#include "base/client.h"
#include "base/game_util.h"
#include "graphics/anchor.h"
#include "graphics/canvas.h"
#include "graphics/small_image_table.h"
#include "net/anim_id.h"
#include "net/item_type.h"
#include "ui/game_canvas.h"
#include "world/char/own_char.h"
#include "world/effects/anim_effect.h"
#include "world/map/tile_map.h"
#include "world/map_things.h"
#include "world/mob/mob.h"

namespace {

constexpr int RING_POINTS = 120;

struct Pictures {
  ImagePtr aura = Image::loadX4("/mainImage/myTexture2ditemaura1.png");
  ImagePtr aura2 = Image::loadX4("/mainImage/myTexture2ditemaura2.png");
  ImagePtr spark = Image::loadX4("/mainImage/myTexture2ditemaura3.png");
};

Pictures& pictures() { return perClient<Pictures>(); }

bool isLowGraphic() { return GameCanvas::instance().lowGraphic; }

// One axis of the way to the destination; a step of 0 arrives at once.
void approach(int& position, int destination, int step) {
  const int next = position + step;
  // A step past the destination is cut back to it, so an item that has arrived stays there
  // although its step remains set.
  const bool arrived = step == 0 || (step > 0 ? next > destination : next < destination);
  position = arrived ? destination : next;
}

}  // namespace

GroundItemPtr GroundItem::makeDropped(int mapItemId, int templateId, int fromX, int fromY, int toX, int toY) {
  GroundItemPtr item = std::make_shared<GroundItem>();
  item->mapItemId = mapItemId;
  item->tmpl = ItemTemplateTable::get(templateId);
  // The item is at its final x from the start, so only y still changes, by 5 a step once the hop
  // is over.
  item->x = item->destX = toX;
  item->y = fromY;
  item->destY = toY;
  item->stepX = (toX - fromX) >> 2;
  item->stepY = 5;
  item->state = Hopping;
  return item;
}

GroundItemPtr GroundItem::makePlaced(int ownerId, int mapItemId, int templateId, int x, int y,
                                     int ringRadius) {
  GroundItemPtr item = std::make_shared<GroundItem>();
  item->ownerId = ownerId;
  item->mapItemId = mapItemId;
  item->tmpl = ItemTemplateTable::get(templateId);
  item->x = item->destX = x;
  item->y = item->destY = y;
  // Has to come last: isType needs the template, and startRing builds the ring around x and y.
  if (item->isType(ItemType::AURA)) item->startRing(ringRadius);
  return item;
}

void GroundItem::startRing(int radius) {
  // The ring stays empty with low graphics, which paintRing checks for before it picks a point.
  if (isLowGraphic()) return;
  ring_.reserve(RING_POINTS);
  for (int i = 0; i < RING_POINTS; ++i) {
    const int angle = i * 360 / RING_POINTS;
    // Points lie 3 degrees apart, and sine counts upwards, so point 30 is straight above the item.
    // Multiplying before the division by 1024 keeps the fraction from being lost too early.
    ring_.push_back({x + radius * GameUtil::cos(angle) / 1024, y - radius * GameUtil::sin(angle) / 1024});
  }
}

bool GroundItem::isMoney() const {
  return isType(ItemType::GOLD) || isType(ItemType::GEM) || isType(ItemType::BOUND_GEM);
}

void GroundItem::flyTo(int toX, int toY) {
  destX = toX;
  destY = toY;
  // A quarter of the way, rounded down: 10 gives steps of 2 and takes five, while -10 gives -3 and
  // takes four, the last cut short. A distance of 3 gives 0, which approach treats as arriving at
  // once.
  stepX = (toX - x) >> 2;
  stepY = (toY - y) >> 2;
  state = Flying;
  height = 0;
}

void GroundItem::hop() {
  constexpr int speed = 4, top = 12;
  height += speed;
  if (height <= top) return;
  state = Resting;
  height = 0;
  // Height goes 4, 8, 12, and the fourth step ends the hop. Moving y up by the same 12 keeps the
  // picture where it was, and from there the item sinks to destY.
  y -= top;
}

void GroundItem::update() {
  if (state == Flying && x == destX && y == destY) {
    std::vector<GroundItemPtr>& items = MapThings::instance().items;
    // Holds the item while it is erased from the list, since `this` is still used below. The list
    // shrinks during this call, so a loop over it has to allow for that.
    const GroundItemPtr self = pointerTo(this);
    std::erase(items, self);
    Weak<GroundItem>& focus = Char::getOwnChar().focus.item;
    if (focus.is(this)) focus.reset();
    return;
  }
  if (state == Hopping) {
    hop();
  } else {
    approach(x, destX, stepX);
    approach(y, destY, stepY);
  }
  if (!isType(ItemType::AURA)) return;
  sparkIndex_ = (sparkIndex_ + 1) % RING_POINTS;
  // Runs from 0 to 39, independently of the 120 points of the ring; both paint methods choose
  // their picture by it.
  blink_ = blink_ >= 39 ? 0 : blink_ + 1;
  // Every tenth point sets off a sparkle, twelve in one round.
  if (sparkIndex_ % 10 == 0 && !isLowGraphic()) AnimEffect::atPoint(AnimId::SPARKLE, x - 5, y - 30, 1);
}

void GroundItem::paintIcon(Canvas& g, int atX, int atY) const {
  if (tmpl) SmallImageTable::paint(g, tmpl->iconId, atX, atY, 0, Anchor::BOTTOM_CENTER);
}

void GroundItem::paint(Canvas& g) const {
  if (isType(ItemType::AURA)) {
    g.drawImage(TileMap::instance().shadowImage, x + 3, y, Anchor::CENTER);
    // The first picture shows for 10 of the 40 steps, the second for the other 30.
    g.drawImage(blink_ < 10 ? pictures().aura : pictures().aura2, x, y + 3 - height, Anchor::BOTTOM_CENTER);
    return;
  }
  // Indexed by the State enum, so a new state needs an entry at its place.
  constexpr std::array flareBelow = {13, 14, 15};  // by state
  if (everyNth(4)) {
    g.drawImage(Command::shared().flare, x, y + flareBelow[state] - height, Anchor::BOTTOM_CENTER);
  }
  paintIcon(g, x, y + 3 - height);
  if (state != Flying && Char::getOwnChar().focus.item.is(this))
    g.drawRegion(Mob::hpImage(), 0, 24, 9, 6, 0, x, y - 17, Anchor::CENTER);
}

void GroundItem::paintRing(Canvas& g) const {
  if (ring_.empty() || isLowGraphic()) return;
  const Point& point = ring_[sparkIndex_];
  // The spark shows for 21 steps, then the item's own icon for 19, both at the current point of
  // the ring.
  if (blink_ < 21)
    g.drawImage(pictures().spark, point.x, point.y + 3, Anchor::BOTTOM_CENTER);
  else
    paintIcon(g, point.x, point.y + 3);
}
