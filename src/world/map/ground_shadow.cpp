/*
 * Paints shadows and cuts them with the clip where the ground beside them ends.
 */
#include "world/map/ground_shadow.h"

#include "graphics/anchor.h"
#include "graphics/canvas.h"
#include "world/camera.h"
#include "world/map/tile_map.h"

void paintGroundShadow(Canvas& g, const ImagePtr& shadow, int x, int y, int lift) {
  constexpr int tile = TileMap::TILE_SIZE, half = tile / 2;
  const TileMap& map = TileMap::instance();
  const auto clip = [&](int width) {
    g.setClip(TileMap::snapToTile(x), TileMap::snapToTile(y - 30), width, 100);
  };
  const bool openLeft = map.tileTypeAtPixel(x - half, y + 1) == 0;
  const bool openRight = map.tileTypeAtPixel(x + half, y + 1) == 0;
  const bool edge = map.tileTypeAtPixelHas(x + half, y + 1, BlockRight) ||
                    map.tileTypeAtPixelHas(x - half, y + 1, BlockLeft);
  // The clip starts at the tile under x, so whatever hangs to the left is cut; a width of one tile
  // cuts the right side as well.
  if (openLeft)
    clip(100);
  else if (openRight || edge)
    clip(tile);
  g.drawImage(shadow, x, y - lift, Anchor::CENTER);
  clipToWorldView(g);
}

void paintFigureShadow(Canvas& g, const ImagePtr& shadow, int x, int y, int lift) {
  if (TileMap::instance().hasWholeShadows())
    g.drawImage(shadow, x, y - lift, Anchor::CENTER);
  else
    paintGroundShadow(g, shadow, x, y, lift);
}

void clipToWorldView(Canvas& g) {
  const Camera& camera = Camera::instance();
  const int lift = Canvas::shared().spriteOffsetY;
  // Reaches past the view by lift at both ends: with lift 10 and height 200 it spans -10 to 210.
  g.setClip(camera.x, camera.y - lift, camera.width, camera.height + 2 * lift);
}
