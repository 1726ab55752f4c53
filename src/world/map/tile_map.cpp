/*
 * Holds the grid of the current map and answers questions about its cells, gates, decorations and
 * special rules. A grid comes in through setGrid, from a map file or elsewhere, and loadTileTypes
 * then gives the cells their flags by the rules of a tile set; a new grid needs that step again.
 * Lookups by pixel go through cellAtPixel, which turns away what lies outside. The rules for
 * single maps are lists of ids at the top, read by the small questions at the end.
 */
#include "world/map/tile_map.h"

#include <algorithm>
#include <array>

#include "base/bad_input.h"
#include "base/clock.h"
#include "base/record_store.h"
#include "base/resource_loader.h"
#include "graphics/canvas.h"
#include "net/map_id.h"
#include "world/map/waypoint.h"

namespace {

constexpr int SIZE = TileMap::TILE_SIZE;
constexpr int SINGLE_TILES = 100;  // pictures of a tile set that is no strip

template <size_t N>
bool isOneOf(int value, const std::array<int, N>& values) {
  return std::ranges::find(values, value) != values.end();
}

constexpr std::array<int, 3> BOTTOM_EXIT_MAPS = {MapId::CLOUD_DECK, MapId::CLOUD_STAIRS, MapId::CLOUD_ISLAND};
// The size must match the number of ids: places left over would hold 0 and let map 0 match.
constexpr std::array<int, 17> MIRRORED_DECOR_MAPS = {
    MapId::CLOUD_DECK,      MapId::CLOUD_STAIRS,    MapId::CLOUD_ISLAND,    MapId::LEAF_ARENA,
    MapId::GREAT_ARENA,     MapId::CLOCK_TOWER,     MapId::GREENHOUSE,      MapId::ARENA_IN_ICE,
    MapId::LEANING_TOWER_2, MapId::LEANING_TOWER_3, MapId::LEANING_TOWER_4, MapId::LEANING_TOWER_5,
    MapId::ENGINE_ROOM,     MapId::LEAF_ARENA_2,    MapId::ECHO_VALLEY,     MapId::CHAMPIONS_ARENA,
    MapId::STAR_ARENA};
// Three questions share this list: keepsDecorInLowGraphics, forbidsMounts and isDuelGround. A map
// added here changes all of them.
constexpr std::array<int, 6> ARENA_MAPS = {MapId::LEAF_ARENA,   MapId::CLOCK_TOWER,     MapId::GREENHOUSE,
                                           MapId::ARENA_IN_ICE, MapId::CHAMPIONS_ARENA, MapId::STAR_ARENA};
constexpr std::array<int, 6> NO_WATER_LINE_MAPS = {54, 55, 56, 57, MapId::LOST_HARBOUR, 167};
constexpr std::array NEVER_REPEATED_DECOR = {156, 330, 334, 345};

// Both ends count, with one tile to spare on either side.
bool isNear(int value, int first, int last) { return value >= first - SIZE && value <= last + SIZE; }

std::vector<ImagePtr> loadTiles(const std::string& prefix, ImagePtr (*load)(const std::string&)) {
  std::vector<ImagePtr> images;
  // Whatever load returns is kept, even an empty pointer, so picture n stays at index n - 1.
  for (int n = 1; n <= SINGLE_TILES; n++) images.push_back(load(prefix + std::to_string(n)));
  return images;
}

}  // namespace

// One byte for the width, one for the height, then a byte per tile, row by row: 2 1 7 9 is a row
// of two tiles, 7 and 9. Neither side can exceed 255.
TileGrid TileMap::readGrid(ByteView file) {
  ByteReader in(file);
  TileGrid grid;
  grid.width = in.readUnsignedByte();
  grid.height = in.readUnsignedByte();
  for (const uint8_t tile : in.readBytes(static_cast<size_t>(grid.width) * grid.height))
    grid.tiles.push_back(tile);
  return grid;
}

void TileMap::setGrid(const TileGrid& grid) {
  width = grid.width;
  height = grid.height;
  pixelWidth = width * SIZE;
  pixelHeight = height * SIZE;
  // The flags go with the old cells. Lookups count on width * height cells, so the size and the
  // tiles must be replaced together.
  cells.clear();
  cells.reserve(grid.tiles.size());
  for (const int tile : grid.tiles) cells.push_back({tile});
}

bool TileMap::loadMapFile(int id) {
  const auto file = ResourceLoader::open("/mymap/" + std::to_string(id));
  // Without a file the present grid stays as it is.
  if (!file) return false;
  setGrid(readGrid(file->readBytes(file->available())));
  return true;
}

void TileMap::loadTileTypes(int id) {
  // Sets count from 1. For 0 the subtraction wraps round to a huge number, so the test below
  // refuses it as well.
  const size_t set = static_cast<size_t>(id) - 1;
  if (set >= tileRules.size()) throw BadInput("no tile types of set " + std::to_string(id));
  for (const TileRule& rule : tileRules[set]) {
    for (Cell& cell : cells) {
      // Flags are added up: a tile named by several rules gets the flags of all, and those already
      // set remain.
      if (std::ranges::find(rule.tiles, cell.tile) != rule.tiles.end()) cell.flags |= rule.flag;
    }
  }
}

void TileMap::reloadTileImagesIfChanged() {
  if (tileSetId == loadedTileSetId) return;
  loadTileImages();
  // Noted after the load, so one that throws is tried again next time.
  loadedTileSetId = tileSetId;
}

void TileMap::loadTileImages() {
  const std::string set = std::to_string(tileSetId);
  const int clientType = Clock::instance().clientType;
  const int zoom = Canvas::shared().zoom;
  if (clientType == 3 || clientType == 5) {
    tileImages =
        zoom == 1 ? std::vector{Image::loadX4("/tx1/" + set)} : loadTiles("/tx1/" + set + "/", Image::loadX4);
  } else if (zoom == 1) {
    tileImages.clear();
    for (int n = 1; n <= SINGLE_TILES; n++) {
      // Numbers below 10 get a zero in front: t_09, then t_10 and t_100.
      tileImages.push_back(Image::loadX4("/tx1/" + set + (n < 10 ? "/t_0" : "/t_") + std::to_string(n)));
    }
  } else if (Image::load("/t/" + set + "$1")) {
    // With zoom 2 and set 5 the record is x2t5.
    RecordStore::deleteRecord("x" + std::to_string(zoom) + "t" + set);
    tileImages = loadTiles("/t/" + set + "$", Image::load);
  } else if (ImagePtr strip = Image::load("/t/" + set)) {
    // A strip is a single entry, where loose tiles are 100. If there is no strip either,
    // tileImages stays unchanged.
    tileImages = {std::move(strip)};
  }
}

void TileMap::loadWaterImages() {
  const auto load = [](ImagePtr& image, const char* name) {
    // Loads only what is missing, so calls can be repeated, and the water surface that Scenery has
    // chosen is kept.
    if (!image) image = Image::load(std::string("/tWater/") + name);
  };
  load(waterTileImage, "wtf");
  load(waterTileImage2, "twtf");
  load(waterSurfaceImage, "wts");
  load(waterSurfaceImageN, "wtsN");
  load(waterSurfaceImageN2, "wtsN2");
}

void TileMap::loadSharedImages() {
  shadowImage = Image::loadX4("/mainImage/myTexture2dbong");
  if (Canvas::shared().zoom != 1) lightImage = Image::load("/bg/light");
}

int TileMap::cellAtPixel(int x, int y) const {
  const int col = x / SIZE, row = y / SIZE;
  // The signs are tested on the pixels, since division rounds towards 0: x = -5 would otherwise
  // land in column 0.
  return x >= 0 && y >= 0 && isInside(col, row) ? col + row * width : -1;
}

int TileMap::tileTypeAt(int col, int row) const {
  // Outside the map there are no flags.
  return isInside(col, row) ? cells[col + row * width].flags : 0;
}

int TileMap::tileTypeAtPixel(int x, int y) const {
  const int cell = cellAtPixel(x, y);
  return cell < 0 ? 0 : cells[cell].flags;
}

void TileMap::setTileTypeAtPixel(int x, int y, int mask) {
  // A place outside the map is passed over silently.
  if (const int cell = cellAtPixel(x, y); cell >= 0) cells[cell].flags |= mask;
}

void TileMap::clearTileTypeAtPixel(int x, int y, int mask) {
  if (const int cell = cellAtPixel(x, y); cell >= 0) cells[cell].flags &= ~mask;
}

const BgItem* TileMap::findDecorTemplate(int id) const {
  const auto found = std::ranges::find(decorTemplates, id, &BgItem::templateId);
  // Points into decorTemplates, so it must not be kept beyond a change of that list.
  return found == decorTemplates.end() ? nullptr : &*found;
}

bool TileMap::hasGateAt(int x) const {
  // Looks at the x alone; the other form also wants the height to fit.
  return std::ranges::any_of(gates, [x](const auto& gate) { return isNear(x, gate->minX, gate->maxX); });
}

bool TileMap::hasGateAt(int x, int y) const {
  return std::ranges::any_of(gates, [x, y](const auto& gate) {
    return isNear(x, gate->minX, gate->maxX) && isNear(y, gate->minY, gate->maxY);
  });
}

// The outermost column is never in the picture: only who leaves goes in there.
int TileMap::clampToReach(int x, int y) const {
  constexpr int halfFigure = 12, atGate = 10, inPicture = TILE_SIZE + halfFigure;
  const int left = hasGateAt(0, y) ? atGate : inPicture;
  const int right = pixelWidth - (hasGateAt(pixelWidth, y) ? atGate : inPicture);
  // On a map too narrow for both margins right would be less than left, which std::clamp does not
  // allow; the result is then left.
  return std::clamp(x, left, std::max(left, right));
}

std::string TileMap::nameOf(int id) const {
  return id >= 0 && id < static_cast<int>(mapNames.size()) ? mapNames[id] : "";
}

bool TileMap::isNoCombatMap() const { return isHome(mapId) || isRaceStartMap(); }
bool TileMap::isRaceStartMap() const {
  // Relies on the three birthplaces having consecutive ids.
  return mapId >= MapId::birthplace(0) && mapId <= MapId::birthplace(2);
}
bool TileMap::isBottomExitMap() const { return isOneOf(mapId, BOTTOM_EXIT_MAPS); }
bool TileMap::isMirroredDecorMap() const { return mirrorDecor || isOneOf(mapId, MIRRORED_DECOR_MAPS); }
bool TileMap::keepsDecorInLowGraphics() const { return isOneOf(mapId, ARENA_MAPS); }
bool TileMap::forbidsMounts() const { return isOneOf(mapId, ARENA_MAPS); }
bool TileMap::isDuelGround() const { return isOneOf(mapId, ARENA_MAPS); }
bool TileMap::hasWholeShadows() const {
  // A range of ids, so a map numbered between the two belongs to it as well.
  return (mapId >= MapId::LEANING_TOWER_1 && mapId <= MapId::ENGINE_ROOM) || mapId == MapId::GORVO_HALL ||
         mapId == MapId::GORVO_PEAK;
}
bool TileMap::hasWaterLine() const { return !isOneOf(mapId, NO_WATER_LINE_MAPS); }

bool TileMap::isRepeatedDecor(int decorId) const {
  // The exceptions come first, whatever the count is.
  if (isOneOf(decorId, NEVER_REPEATED_DECOR) || (mapId >= 54 && mapId <= 59) || mapId == MapId::CLOCK_TOWER)
    return false;
  // Repeated means three or more of the same on this map; a pair does not count.
  return std::ranges::count(decorations, decorId, &BgItem::templateId) > 2;
}
