/*
 * Checks the shared tile map: loading a grid, reading and writing tile types by pixel, and
 * painting. The fixture installs a small known grid in the singleton before each test, and tests
 * that need another shape replace it through setGrid. The painting tests judge the result by the
 * pixels that come out.
 */
#include "world/map/tile_map.h"
#include "base/bad_input.h"
#include "support/bare_client_test.h"
#include "world/painted_box.h"

namespace {

struct TileMapTest : BareClientTest {
  TileMapTest() { map.setGrid({3, 2, {1, 2, 3, 4, 5, 200}}); }
  void setFlags(int flags) {
    for (TileMap::Cell& cell : map.cells) cell.flags = flags;
  }
  bool haveFlags(int flags) const {
    return std::ranges::all_of(map.cells, [flags](const auto& cell) { return cell.flags == flags; });
  }
  TileMap& map = TileMap::instance();
};

}  // namespace

TEST_F(TileMapTest, AShortFileKeepsTheOldGrid) {
  // Three values after the two 4s cannot fill a 4 by 4 grid, so reading has to throw before the
  // old grid is touched.
  const Bytes file{4, 4, 1, 2, 3};
  EXPECT_THROW(TileMap::readGrid(file), BadInput);
  EXPECT_FALSE(map.loadMapFile(30'000));
  EXPECT_EQ(map.width, 3);
  EXPECT_EQ(map.cells.size(), 6u);
}

TEST_F(TileMapTest, ANewGridHasNoTypesOfTheOldOne) {
  setFlags(Standable);
  // Growing from 6 to 8 cells covers both reused and added cells.
  map.setGrid({4, 2, std::vector<int>(8)});
  EXPECT_TRUE(haveFlags(0));
}

TEST_F(TileMapTest, NothingLiesOutside) {
  setFlags(Standable);
  map.pixelWidth = 3 * TileMap::TILE_SIZE;
  map.pixelHeight = 2 * TileMap::TILE_SIZE;
  EXPECT_EQ(map.tileTypeAtPixel(30, 30), Standable);
  // x equal to pixelWidth is already outside: column 3 of row 0 would be index 3, the first cell
  // of row 1.
  const std::pair<int, int> outside[] = {{-1, 5}, {5, -1}, {map.pixelWidth, 5}, {5, map.pixelHeight + 500}};
  for (const auto& [x, y] : outside) {
    map.setTileTypeAtPixel(x, y, WaterTile);
    EXPECT_EQ(map.tileTypeAtPixel(x, y), 0) << x << " " << y;
  }
  EXPECT_TRUE(haveFlags(Standable));
}

TEST_F(TileMapTest, LowGraphicsShowTheGroundInOutlines) {
  constexpr int size = TileMap::TILE_SIZE, columns = 6, ground = 3;
  map.setGrid({columns, 5, std::vector<int>(columns * 5)});
  map.pixelWidth = columns * size;
  // Cells 18 to 29, the bottom two rows, become ground.
  for (int i = ground * columns; i < columns * 5; i++) map.cells[i] = {1, Standable};
  canvas.lowGraphic = true;
  const auto picture = engine::takePicture([&] {
    Canvas g;
    g.setColor(0xFFFFFF);
    g.fillRect(0, 0, canvas.width, canvas.height);
    map.paintTiles(g);
  });
  const Bytes pixels = picture->pixels();
  const int zoom = Canvas::shared().zoom;
  const auto isBlack = [&](int x, int y) {
    // Map coordinates are scaled by zoom, with four bytes per pixel; only the first byte is
    // tested.
    return pixels[4 * (zoom * y * picture->width() + zoom * x)] == 0;
  };
  EXPECT_FALSE(isBlack(2 * size, size + 12));
  EXPECT_TRUE(isBlack(2 * size, ground * size + 12));
}

TEST_F(TileMapTest, TheGroundIsSeenOnSmallScreensToo) {
  constexpr int size = TileMap::TILE_SIZE, columns = 10, ground = 3;
  map.setGrid({columns, 5, std::vector<int>(columns * 5)});
  for (int i = ground * columns; i < columns * 5; i++) map.cells[i].tile = 1;
  map.tileSetId = 1;
  for (const int zoom : {1, 2}) {
    Canvas::shared().zoom = zoom;
    // An id unlike tileSetId makes the images reload for each zoom.
    map.loadedTileSetId = -1;
    map.tileImages.clear();
    map.reloadTileImagesIfChanged();
    const PaintedBox box = paintedBox([&](Canvas& g) { map.paintTiles(g); });
    EXPECT_NEAR(box.top, ground * size, size) << zoom;
    EXPECT_LT(box.left, size) << "from the very edge";
    EXPECT_GT(box.right, columns / 2 * size) << zoom;
  }
}
