#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "base/clock.h"
#include "graphics/image.h"
#include "world/item/item_template.h"
#include "world/map_target.h"
#include "world/pointers.h"

class Canvas;

// An item that lies on the map.
class GroundItem : public MapTarget {
 public:
  // Falls from one point to another.
  static GroundItemPtr makeDropped(int mapItemId, int templateId, int fromX, int fromY, int toX, int toY);
  static GroundItemPtr makePlaced(int ownerId, int mapItemId, int templateId, int x, int y, int ringRadius);

  int targetX() const override { return x; }
  int targetY() const override { return y; }
  int targetWidth() const override { return 20; }
  int targetHeight() const override { return 20; }

  void flyTo(int x, int y);  // toward whoever picked it up; it vanishes there
  void update();
  void paint(Canvas& g) const;
  void paintRing(Canvas& g) const;  // the spark around an aura item, under everything else

  bool isType(int type) const { return tmpl && tmpl->type == type; }
  bool isMoney() const;
  int templateId() const { return tmpl ? tmpl->id : -1; }

  int x = 0, y = 0;
  int destX = 0, destY = 0;
  int stepX = 0, stepY = 0;
  int ownerId = 0;  // the character it belongs to; -1 anybody, -2 an aura item with a ring
  int mapItemId = 0;
  std::shared_ptr<const ItemTemplate> tmpl;
  enum State { Hopping, Resting, Flying };  // after the hop it still comes down to its place
  State state = Resting;
  int height = 0;  // above its place, while it hops
  const int64_t cameAt = Clock::currentTimeMillis();
  int64_t askedAt = 0;        // when the automatic pick-up last asked for it
  bool isThrownAway = false;  // by the player: nothing but he himself picks it up

 private:
  struct Point {
    int x, y;
  };
  void startRing(int radius);
  void hop();
  void paintIcon(Canvas& g, int x, int y) const;

  std::vector<Point> ring_;
  int sparkIndex_ = 0;  // the point of the ring that is lit
  int blink_ = 0;
};
