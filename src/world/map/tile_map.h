#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "base/client.h"
#include "engine/bytes.h"
#include "graphics/image.h"
#include "net/map_id.h"
#include "world/map/bg_item.h"

class Canvas;
class Waypoint;

// What a cell of the map does to those who move over it, and how it is painted.
enum TileFlag : int {
  Standable = 0x2,   // its top carries characters, mobs and crafts
  BlockRight = 0x4,  // wall for those who move right
  BlockLeft = 0x8,
  Parallax = 0x10,
  WaterTile = 0x20,
  WaterSurface = 0x40,
  WaterTile2 = 0x80,
  NoPaint = 0x100,
  Pressed = 0x200,  // sinks under the feet of the player
  Markable = 0x400,
  Ceiling = 0x2000
};

// Tile numbers of a map, row by row.
struct TileGrid {
  int width = 0, height = 0;
  std::vector<int> tiles;
};

// The current map: its tiles, what they do, their pictures and who the map is.
// Cells outside the map read as 0; writing to them does nothing.
class TileMap {
 public:
  static TileMap& instance() { return perClient<TileMap>(); }

  static constexpr int TILE_SIZE = 24;  // game pixels, at every zoom

  int width = 0, height = 0;            // tiles
  int pixelWidth = 0, pixelHeight = 0;  // game pixels
  struct Cell {
    int tile = 0;   // 0 is empty, n shows picture n - 1
    int flags = 0;  // of TileFlag
  };
  std::vector<Cell> cells;  // row by row

  int mapId = 0;
  int planetId = 0;
  int tileSetId = 0;         // from 1
  int loadedTileSetId = -1;  // the set whose pictures are loaded
  int bgId = 0;              // background type
  int bgVariant = 0;
  int lastBgType = -1, lastBgVariant = -1, lastBgMap = -1;  // what the loaded background was made for
  int mapType = 0;
  std::string mapName;
  int zoneId = 0;
  bool mirrorDecor = false;  // the map repeats its decorations mirrored, over a black background
  int waterLineY = 0;        // of the first water surface painted, 0 until then

  std::vector<std::shared_ptr<Waypoint>> gates;
  std::vector<BgItem> decorTemplates;
  std::vector<BgItem> decorations;
  std::vector<std::string> mapNames;  // by map id, as the server sent them
  std::string nameOf(int id) const;   // empty when unknown

  // What the server says of the tiles: these numbers of a set have that flag.
  struct TileRule {
    int flag = 0;
    std::vector<int> tiles;
  };
  std::vector<std::vector<TileRule>> tileRules;  // by tile set, from 1

  std::vector<ImagePtr> tileImages;  // one strip, or a picture per tile
  ImagePtr waterTileImage, waterTileImage2;
  ImagePtr waterSurfaceImage, waterSurfaceImageN, waterSurfaceImageN2;
  ImagePtr shadowImage, lightImage;

  // Throws BadInput when the file is cut short.
  static TileGrid readGrid(ByteView file);
  // Puts a grid in place of the current one, without flags.
  void setGrid(const TileGrid& grid);
  // The packaged map; false when there is none. Throws BadInput and keeps the old one when it is damaged.
  bool loadMapFile(int mapId);
  // Gives every tile the flags of its set; throws BadInput without a table.
  void loadTileTypes(int tileSetId);
  void reloadTileImagesIfChanged();
  void loadTileImages();
  void loadWaterImages();
  void loadSharedImages();

  void paintTiles(Canvas& g);
  void paintWater(Canvas& g);
  void paintTileAt(Canvas& g, int image, int x, int y);

  int tileTypeAt(int col, int row) const;
  int tileTypeAtPixel(int x, int y) const;
  bool tileTypeAtPixelHas(int x, int y, int mask) const { return (tileTypeAtPixel(x, y) & mask) == mask; }
  void setTileTypeAtPixel(int x, int y, int mask);
  void clearTileTypeAtPixel(int x, int y, int mask);
  bool hasGateAt(int x) const;  // there or a tile beside it
  bool hasGateAt(int x, int y) const;
  int clampToReach(int x, int y) const;  // the nearest place that feet may reach at that height
  static int snapToTile(int pixel) { return pixel / TILE_SIZE * TILE_SIZE; }

  const BgItem* findDecorTemplate(int id) const;

  static constexpr bool isHome(int mapId) { return mapId >= MapId::home(0) && mapId <= MapId::home(2); }
  bool hasSpectators() const { return mapId == MapId::LEAF_ARENA; }  // its people only watch
  bool showsDuels() const { return mapId == MapId::STAR_ARENA; }     // of others
  bool isNoCombatMap() const;  // homes and the maps where new characters start
  bool isRaceStartMap() const;
  bool isBottomExitMap() const;
  bool isMirroredDecorMap() const;
  bool keepsDecorInLowGraphics() const;
  bool forbidsMounts() const;
  bool isDuelGround() const;
  bool hasWholeShadows() const;
  bool hasWaterLine() const;
  bool isRepeatedDecor(int decorId) const;

 private:
  bool isInside(int col, int row) const { return col >= 0 && row >= 0 && col < width && row < height; }
  int cellAtPixel(int x, int y) const;  // -1 outside
  void paintOutlines(Canvas& g);
  void paintColumn(Canvas& g, int col, int x);
  void paintCell(Canvas& g, const Cell& cell, int x, int y);
  void paintBorderColumns(Canvas& g);
};
