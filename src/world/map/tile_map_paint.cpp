/*
 * Paints the tiles and the water surfaces of the current map, as far as the camera sees. Tiles are
 * painted by whole columns, and the flags of each cell choose between nothing, animated water, a
 * shifted picture and the plain one; low graphics has outlines instead. Water surfaces are a pass
 * of their own, which also fixes the height of the water line when it meets the first one.
 */
#include <algorithm>

#include "graphics/canvas.h"
#include "ui/game_canvas.h"
#include "world/camera.h"
#include "world/effects/bg_effect.h"
#include "world/item/ground_item.h"
#include "world/map/scenery.h"
#include "world/map/tile_map.h"
#include "world/map_things.h"

namespace {

constexpr int SIZE = TileMap::TILE_SIZE;
constexpr int SHAKE = 3;  // of the picture

void paintFrame(Canvas& g, const ImagePtr& strip, int frame, int x, int y) {
  g.drawRegion(strip, 0, frame * SIZE, SIZE, SIZE, 0, x, y, 0);
}

// Runs the function for every cell that the camera sees.
template <class Function>
void forVisibleCells(Function&& function) {
  // The functions passed in index the cells without a check, so this range has to lie inside the
  // map.
  const Camera::Cells cells = Camera::instance().cells();
  for (int col = cells.colFirst; col < cells.colEnd; col++) {
    for (int row = cells.rowFirst; row < cells.rowEnd; row++) function(col, row);
  }
}

}  // namespace

void TileMap::paintTileAt(Canvas& g, int image, int x, int y) {
  // A single loaded picture is taken as the strip, and the number picks a frame in it. Otherwise
  // the number indexes the list, and one outside it paints nothing.
  if (tileImages.size() == 1) {
    paintFrame(g, tileImages.front(), image, x, y);
  } else if (image >= 0 && image < static_cast<int>(tileImages.size())) {
    g.drawImage(tileImages[image], x, y);
  }
}

void TileMap::paintTiles(Canvas& g) {
  if (GameCanvas::instance().lowGraphic) return paintOutlines(g);
  // These decorations and the rings of the items come first, so that the tiles cover them.
  for (BgItem& item : decorations) {
    if (item.layer == 1) item.paint(g);
  }
  for (const GroundItemPtr& item : MapThings::instance().items) item->paintRing(g);
  const Camera::Cells seen = Camera::instance().cells();
  for (int col = std::max(seen.colFirst, 1); col < std::min(seen.colEnd, width - 1); col++)
    paintColumn(g, col, col * SIZE);
  paintBorderColumns(g);
}

void TileMap::paintOutlines(Canvas& g) {
  g.setColor(0);
  forVisibleCells([&](int col, int row) {
    const auto isGround = [&](int below) { return (tileTypeAt(col, row + below) & Standable) != 0; };
    // A cell that can't be stood on gets no outline when there is ground one or two rows under it;
    // rows past the bottom read as 0.
    if (cells[col + row * width].tile == 0 || (!isGround(0) && (isGround(1) || isGround(2)))) return;
    if (col == 0) {
      g.fillRect(0, row * SIZE + 8, SIZE, SIZE);
    } else {
      g.drawRect(col * SIZE, row * SIZE + 8, SIZE, SIZE);
    }
  });
}

// As far as the picture reaches below the map, its last row goes on.
void TileMap::paintColumn(Canvas& g, int col, int x) {
  const Camera& camera = Camera::instance();
  for (int row = camera.cells().rowFirst; row * SIZE < camera.y + camera.height + SHAKE; row++)
    paintCell(g, cells[col + std::min(row, height - 1) * width], x, row * SIZE);
}

void TileMap::paintCell(Canvas& g, const Cell& cell, int x, int y) {
  const auto [tile, flags] = cell;
  if (flags & NoPaint) return;
  // Comes before the test for an empty tile, so water needs no tile number. Each of the four
  // frames lasts two ticks: tick 13 shows frame 2.
  if (flags & (WaterTile | WaterTile2)) {
    const int frame = GameCanvas::instance().gameTick % 8 / 2;
    return paintFrame(g, flags & WaterTile ? waterTileImage : waterTileImage2, frame, x, y);
  }
  constexpr int invisibleSet = 13;
  if (tile == 0 || tileSetId == invisibleSet) return;
  if (flags & Parallax) {
    const int middle = Camera::instance().x + GameCanvas::instance().halfWidth;
    // Draws the tile a twelfth nearer to the middle: one 240 pixels to its right lands at 220.
    return paintTileAt(g, tile - 1, (x - middle) * 22 / SIZE + middle, y);
  }
  paintTileAt(g, tile - 1, x, y);
  if (flags & Pressed) paintTileAt(g, tile - 1, x, y + 1);
}

// In place of the outermost columns, and as far as the picture reaches beside them, their neighbours go on.
void TileMap::paintBorderColumns(Canvas& g) {
  const Camera& camera = Camera::instance();
  if (!isInside(1, 0)) return;
  for (int x = 0; x + SIZE > camera.x - SHAKE; x -= SIZE) paintColumn(g, 1, x);
  for (int x = (width - 1) * SIZE; x < camera.x + camera.width + SHAKE; x += SIZE)
    paintColumn(g, width - 2, x);
}

void TileMap::paintWater(Canvas& g) {
  const GameCanvas& canvas = GameCanvas::instance();
  if (canvas.lowGraphic) return;
  const ImagePtr& surface = tileSetId == 5   ? waterSurfaceImageN
                            : tileSetId == 8 ? waterSurfaceImageN2
                                             : waterSurfaceImage;
  forVisibleCells([&](int col, int row) {
    if (!(cells[col + row * width].flags & WaterSurface)) return;
    const int x = col * SIZE, y = row * SIZE;
    if (!hasWaterLine()) {
      paintFrame(g, surface, 0, x, y - 1);
      paintFrame(g, surface, 0, x, y - 3);
    }
    paintFrame(g, surface, canvas.gameTick % 8 / 4, x, y - 12);
    // Once set, the line is no longer 0, so the shimmer is added a single time. A surface in row
    // 10 has y 240, which puts the line at 228 and the shimmer at 243.
    if (waterLineY == 0 && hasWaterLine()) {
      waterLineY = y - 12;
      BgEffect::addWaterShimmer(Scenery::instance().waterColor(), waterLineY + 15);
    }
  });
  BgEffect::paintAllWaterShimmer(g);
}
