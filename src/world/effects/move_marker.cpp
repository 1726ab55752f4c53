/*
 * Shows a footprint until its time is up. Add puts it into the shared list with a fixed expiry,
 * update takes it out once that has passed, and paint cuts the picture to the ground before
 * drawing it.
 */
#include "world/effects/move_marker.h"

#include "base/client.h"
#include "base/clock.h"
#include "graphics/canvas.h"
#include "world/map/ground_shadow.h"
#include "world/map/tile_map.h"

namespace {
struct Feet {
  ImagePtr first, second;
  bool loaded = false;
};

const Feet& loadedFeet() {
  auto& feet = perClient<Feet>();
  if (!feet.loaded) {
    feet = {Image::loadX4("/mainImage/myTexture2dmove-1.png"),
            Image::loadX4("/mainImage/myTexture2dmove-3.png"), true};
  }
  return feet;
}
}  // namespace

void MoveMarker::add(int x, int y, int transform, int millis, bool primary) {
  const int64_t expiry = Clock::currentTimeMillis() + millis;
  shared().moveMarkers.push_back(std::make_shared<MoveMarker>(x, y, transform, expiry, primary));
}

void MoveMarker::update() {
  if (Clock::currentTimeMillis() > expiry_) removeFrom(shared().moveMarkers);
}

// Keeps the print on the tile under the foot, so that it doesn't hang over an edge or on a wall.
void MoveMarker::clipToGround(Canvas& g) const {
  constexpr int tile = TileMap::TILE_SIZE, half = tile / 2, open = 100;
  const auto& map = TileMap::instance();
  // The clip starts at the left edge of the foot's tile column, and at the tile row 30 pixels
  // above the foot.
  const int left = x_ / tile * tile, top = (y_ - 30) / tile * tile;
  const bool isWallRight = map.tileTypeAtPixelHas(x_ + half, y_ + 1, BlockRight);
  // Type 0 counts as open; the tiles are probed one pixel below the foot, half a tile to each
  // side.
  const bool isOpenLeft = map.tileTypeAt((x_ - half) / tile, (y_ + 1) / tile) == 0;
  const bool isOpenRight = map.tileTypeAt((x_ + half) / tile, (y_ + 1) / tile) == 0;
  const bool isWallLeft = map.tileTypeAtPixelHas(x_ - half, y_ + 1, BlockLeft);
  // Open on the left and no wall on the right: cut at the left edge alone, so the print may run on
  // to the right.
  if (!isWallRight && isOpenLeft) {
    g.setClip(left, top, open, open);
  } else if (isWallRight || isOpenRight || isWallLeft) {
    // Here the print is cut at both sides of its tile. With none of these cases, the clip stays as
    // it was.
    g.setClip(left, top, tile, open);
  }
}

void MoveMarker::paint(Canvas& g) {
  const Feet& feet = loadedFeet();
  clipToGround(g);
  // Both feet are drawn with the size of the first image, so the two files must have equal sizes.
  g.drawRegion(primary_ ? feet.first : feet.second, 0, 0, Image::getWidth(feet.first),
               Image::getHeight(feet.first), transform_, x_, y_, Canvas::HCENTER | Canvas::BOTTOM);
  // The narrowed clip would otherwise also cut what is painted next.
  clipToWorldView(g);
}
