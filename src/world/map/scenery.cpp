/*
 * Loads the background that belongs to a type. A table gives each known type its places, speeds
 * and colours, and loadBackground works through applyType, loadLayers, layOut and loadSky. That
 * order counts: the layers are placed by the heights of their pictures, and the sky by the places
 * of the layers. The results stay in fields that the painting code reads, while updateBackground
 * moves the clouds and counts the steps of a flash. TileMap remembers the last type, variant and
 * map, so that the same pictures are not loaded twice in a row.
 */
#include "world/map/scenery.h"

#include <algorithm>
#include <map>
#include <optional>

#include "base/bad_input.h"
#include "base/guarded.h"
#include "graphics/canvas.h"
#include "graphics/image.h"
#include "net/map_id.h"
#include "ui/game_canvas.h"
#include "world/camera.h"
#include "world/effects/bg_effect.h"
#include "world/map/tile_map.h"

namespace {

// Where the top edge of a layer lies.
struct Place {
  // Layers count from 1 and are placed in that order, so a place can build only on a layer before
  // it. {1, 2, 50} puts the foot of layer 2 at 50 pixels below the top edge of layer 1.
  int from;           // at the top edge of this layer; 0 is the horizon of the view
  int minusHeightOf;  // higher by the height of this layer's picture; 0 for none
  int offset;         // lower by so many pixels
};

// The step is added at each update, and the sum joins the camera's x before the layer's shift: a
// step of 2 with a shift of 3 gives one pixel in four updates.
struct Drift {
  int layer, start, step;
};

constexpr int OF_PICTURE = -1;  // that of the farthest layer

struct Landscape {
  int sky = OF_PICTURE;                                                          // its colour
  std::vector<Place> places = {{0, 1, 75}, {1, 2, 50}, {2, 3, 50}, {3, 4, 90}};  // one for each layer
  // The first is for layer 1. A shift of 1 scrolls one pixel for two of the camera, a shift of 3
  // one for eight.
  std::array<int, 5> shifts = {1, 2, 3, 7, 8};
  std::vector<Drift> drifts = {};
  int spriteOffsetY = 12;
  int water = 0xFFFFFF;  // the colour of its gleams
  std::optional<BgEffect::Kind> weather = {};
};

const Landscape& landscapeOf(int type) {
  using enum Scenery::Type;
  // The fifth value is 0; the rows that use these shifts have four layers.
  constexpr std::array<int, 5> slow = {1, 3, 5, 7};
  static const std::vector<Place> bay{{0, 1, 150}, {1, 2, -60}, {2, 3, -40}, {3, 4, -10}, {4, 5, 0}};
  static const Landscape plain{.shifts = slow};
  static const std::map<int, Landscape> landscapes{
      {WINDY_HILLS,
       {.sky = 0x18B0F8, .places = {{0, 1, 70}, {1, 2, 20}, {2, 3, 30}, {3, 4, 50}}, .shifts = slow}},
      {LIGHTHOUSE_COAST,
       {.sky = 0x1D92B6, .places = {{0, 1, 120}, {1, 2, 40}, {2, 0, -90}, {3, 0, -25}}, .spriteOffsetY = 7}},
      {SEA_MEADOWS, {.sky = 0x00A9E0, .places = bay, .drifts = {{3, 1, 2}}, .water = 0xA5E1F7}},
      {GOLDEN_WOODS, {.sky = 0xF8F870, .places = {{0, 1, 10}, {1, 0, 80}, {2, 3, -10}}}},
      {STORM_MARSH,
       {.sky = 0x18D89C,
        .places = {{0, 1, 130}, {1, 2, 0}, {2, 3, -20}, {2, 3, -80}},
        .drifts = {{2, 1, 1}},
        .water = 0x7BC56E,
        .weather = BgEffect::Lightning}},
      {BLUE_LAGOON, {.sky = 0x31E8F7, .places = {{0, 1, 40}, {1, 2, 10}, {2, 3, 15}, {3, 4, 50}}}},
      {TWO_SUN_GROTTO,
       {.sky = 0x369493,
        .places = {{0, 1, 100}, {1, 2, -30}, {2, 3, 10}, {3, 4, 15}, {4, 5, 15}},
        .drifts = {{1, 1, 2}}}},
      {LILY_MARSH,
       {.sky = 0x6ACEAD, .places = {{0, 1, 20}, {1, 2, 15}, {2, 3, 20}, {2, 3, -10}}, .water = 0x56DEC5}},
      {GEAR_PLAIN,
       {.sky = 0xDEB06B, .places = {{0, 0, 47}, {1, 2, -10}, {2, 3, 40}, {3, 4, 10}}, .spriteOffsetY = 8}},
      {RAIN_WORKS,
       {.sky = 0x82A7B8,
        .places = {{0, 1, 100}, {1, 2, 22}, {2, 3, 50}, {3, 4, 0}},
        .weather = BgEffect::Dots}},
      {ROSE_DESERT, {.sky = 0xF48B8C, .places = {{0, 1, -45}, {1, 2, -10}}}},
      {LANTERN_CANYON,
       {.sky = 0x101010,
        .places = {{0, 1, 60}, {1, 2, 5}, {2, 3, -15}},
        .shifts = {1, 2, 0},
        .spriteOffsetY = 7}},
      {ABOVE_CLOUDS,
       {.sky = 0xD4E6EB, .places = {{0, 0, 40}, {1, 0, -40}, {2, 0, -40}}, .drifts = {{1, 1, 2}, {2, 1, 1}}}},
      {SNOW_FIELDS, {.sky = 0xE8F8F8, .places = {{0, 0, -80}, {1, 0, 0}}}},
      {MISTY_BAMBOO, {.sky = 0x18D89C, .shifts = slow}},
      {TOWER_CAVE, {.sky = 0x282848, .places = {{0, 0, -20}, {1, 0, -80}}}},
      {FORTRESS_NIGHT, {.sky = 0x3E3E3E, .shifts = slow}},
      {CITY_TO_COME, plain},
      {SEA_FLOOR, plain},
      {LAVA_BAY, {.places = bay, .drifts = {{2, 2, 2}, {3, 1, 1}}, .water = 0xFF0000}},
      {INDOORS, plain}};
  const auto found = landscapes.find(type);
  // A type without a row, such as -1, gets the plain landscape. Both results are static, so the
  // reference stays valid.
  return found == landscapes.end() ? plain : found->second;
}

// Width and height of a usable picture are at least 1.
ImagePtr loadPicture(const std::string& path) {
  const ImagePtr image = Image::load("/bg/" + path + ".png");
  // An empty picture counts as missing, so whoever holds one can read its edge pixels and divide
  // by its width.
  return Image::getWidth(image) > 0 && Image::getHeight(image) > 0 ? image : nullptr;
}

std::string variantSuffix() {
  const int variant = TileMap::instance().bgVariant;
  return variant == 0 ? "" : "-" + std::to_string(variant);
}

int topColorOf(const Image& image) { return image.getRGB(image.width / 2, 0); }
int bottomColorOf(const Image& image) { return image.getRGB(image.width / 2, image.height - 1); }

// Some backgrounds have weather of their own. Every map entry sweeps it away, also when the background stays.
void addWeatherOf(int type) {
  const auto weather = landscapeOf(type).weather;
  const auto isWeather = [&](const auto& effect) { return effect->kind == weather; };
  // This also runs when the background stays, so an effect of the kind that is still there must
  // not get a second one beside it.
  if (weather && std::ranges::none_of(BgEffect::shared().layers, isWeather)) BgEffect::add(*weather);
}

}  // namespace

void Scenery::loadBackground(int type) {
  TileMap& map = TileMap::instance();
  BgEffect::shared().fogY = map.pixelHeight - (bgType == ABOVE_CLOUDS ? 100 : 160);
  guarded("BgEffect::resetWaterLine", BgEffect::resetWaterLine);
  const bool dependsOnMap = type == GEAR_PLAIN;  // its height and its sky do
  // GEAR_PLAIN is loaded again for another map, because layOut lifts it in the CLOCK_TOWER and
  // loadSky chooses its suns by the map's number.
  const bool isLoaded = type == map.lastBgType && map.bgVariant == map.lastBgVariant &&
                        (!dependsOnMap || map.mapId == map.lastBgMap);
  if (type == -1 || isLoaded) return addWeatherOf(type);

  // Noted before the load starts, so a load that fails is not repeated by the next call with the
  // same values.
  map.lastBgType = type;
  map.lastBgVariant = map.bgVariant;
  map.lastBgMap = map.mapId;
  bgType = type;
  bgLoadOk = true;
  // An exception ends the load, and guarded tells so by its result. As bgReady is set last, it
  // then keeps its former value.
  const bool ended = guarded("Scenery::loadBackground", [&] {
    applyType(type);
    if (GameCanvas::instance().lowGraphic) {
      // While bgReady is still false, paintBackground shows this one picture.
      simpleImage_ = loadPicture("b63");
      return;
    }
    loadLayers(type);
    layOut(type);
    loadSky(type);
    bgReady = true;
  });
  if (!ended) bgLoadOk = false;
  addWeatherOf(type);
}

void Scenery::updateBackground() {
  constexpr int interval = 200, flashSteps = 10;
  for (Layer& layer : layers_) layer.drift += layer.driftStep;
  const bool begins = lightningOn && everyNth(interval);
  // A flash runs through the steps 1 to 10, then 11 % 11 ends it at 0. Once begun it is counted to
  // its end, even if lightningOn is switched off meanwhile.
  if (begins || lightningStep_ > 0) lightningStep_ = (lightningStep_ + 1) % (flashSteps + 1);
}

void Scenery::applyType(int type) {
  const Landscape& row = landscapeOf(type);
  layerCount_ = static_cast<int>(row.places.size());
  // Drops the pictures, places and drifts of the former type, which a type with fewer layers would
  // otherwise keep.
  layers_ = {};
  for (size_t i = 0; i < layers_.size(); i++) layers_[i].shift = row.shifts[i];
  for (const Drift& drift : row.drifts) {
    layers_[drift.layer - 1].drift = drift.start;
    layers_[drift.layer - 1].driftStep = drift.step;
  }
  sky_ = sky2_ = {};
  skyExtras_.clear();
  pillarImage_ = nullptr;
  lightningOn = false;

  const bool isLowered = type == WINDY_HILLS && TileMap::instance().bgVariant == 2;
  Canvas::shared().spriteOffsetY = isLowered ? 8 : row.spriteOffsetY;
  bgSkyColor = skyColorOf(type);
  if (type == WINDY_HILLS) pillarImage_ = loadPicture("caycot");
}

int Scenery::skyColorOf(int type) const {
  constexpr int withoutPicture = 0x3E3E3E;
  if (type < 0) throw BadInput("no background has the type " + std::to_string(type));
  const int color = landscapeOf(type).sky;
  if (color != OF_PICTURE) return color;
  // File numbers start at 0, so 3 is layer 4: type 17 in variant 0 reads b173. The layers are not
  // loaded yet at this point, so the picture cannot come from there.
  const ImagePtr farthest = loadPicture("b" + std::to_string(type) + "3" + variantSuffix());
  return farthest ? topColorOf(*farthest) : withoutPicture;
}

// Before the first load bgType is -1, which gives the default 0xFFFFFF.
int Scenery::waterColor() const { return landscapeOf(bgType).water; }

void Scenery::loadLayers(int type) {
  constexpr int specialVariant = 100;
  static const std::vector<std::string> specialLayers = {"b100", "b100", "b82-1", "b93"};
  const bool isSpecial = TileMap::instance().bgVariant == specialVariant;
  // Variant 100 has four fixed pictures, so a type with fewer layers, such as ROSE_DESERT with
  // two, is refused. A fifth layer would keep its usual name.
  if (isSpecial && layerCount_ < static_cast<int>(specialLayers.size())) {
    throw BadInput("the background has too few layers for its variant");
  }
  const std::string name = "b" + std::to_string(type);
  for (int i = 0; i < layerCount_; i++) {
    Layer& layer = layers_[i];
    const bool isFixed = isSpecial && i < static_cast<int>(specialLayers.size());
    layer.image = loadPicture(isFixed ? specialLayers[i] : name + std::to_string(i) + variantSuffix());
    if (layer.image) {
      layer.topColor = topColorOf(*layer.image);
      layer.bottomColor = bottomColorOf(*layer.image);
    } else {
      // The picture of layer 1 without a variant steps in. Its edge colours are not read, so they
      // keep the 0 from applyType.
      layer.image = loadPicture(name + "0");
    }
    if (!layer.image) bgLoadOk = false;  // the others show in front of a black canvas
    layer.width = Image::getWidth(layer.image);
    layer.height = Image::getHeight(layer.image);
  }
}

// Goes up from layer 1, since a place may start at a layer that is already set. With feetY 300,
// heights of 200 and 120 and the default places, layer 1 lies at 300 - 200 + 75 = 175 and layer 2
// at 175 - 120 + 50 = 105.
void Scenery::layOut(int type) {
  const std::vector<Place>& places = landscapeOf(type).places;
  for (size_t i = 0; i < places.size(); i++) {
    const Place& place = places[i];
    const int from = place.from == 0 ? Camera::instance().feetY() : layers_[place.from - 1].y;
    const int height = place.minusHeightOf == 0 ? 0 : layers_[place.minusHeightOf - 1].height;
    layers_[i].y = from - height + place.offset;
  }
  if (type != GEAR_PLAIN || TileMap::instance().mapId != MapId::CLOCK_TOWER) return;
  // Done after all are placed: they build on one another, so taking off 100 in the loop above
  // would lift layer 2 by 200.
  for (int i = 0; i < layerCount_; i++) layers_[i].y -= 100;
}

void Scenery::loadSky(int type) {
  const int width = Camera::instance().width;
  // Sky pictures do not scroll with the camera. On a width of 320 the middle is 160 and right is
  // 214.
  const int middle = width / 2, right = width - width / 3;
  const std::string suffix = variantSuffix();
  const auto picture = [&](const std::string& name, int x, int level, int dy) {
    return SkyPicture{loadPicture(name), x, layer(level).y + dy};
  };
  TileMap& map = TileMap::instance();
  // TileMap::loadWaterImages fills this only while it is empty, so the choice made here outlasts
  // that call.
  map.waterSurfaceImage = Image::load(type == LAVA_BAY ? "/tWater/water_flow_32" : "/tWater/wts");

  // A case that returns has its own sky or none; the other types get the single sun after the
  // switch, as GEAR_PLAIN does from map 90 on.
  switch (type) {
    case WINDY_HILLS:
    case ABOVE_CLOUDS:
    case LAVA_BAY:
      return;
    case SEA_MEADOWS:
      sky_ = picture("sun0", middle + 50, 5, -40);
      return;
    case STORM_MARSH:
      sky_ = picture("sun2", middle + 30, 4, 0);
      return;
    case BLUE_LAGOON:
      sky_ = picture("sun8" + suffix, middle - 50, 4, 20);
      sky2_ = picture("sun7" + suffix, middle + 20, 4, -30);
      return;
    case TWO_SUN_GROTTO:
      sky_ = picture("sun5" + suffix, right, 5, 0);
      sky2_ = picture("sun6" + suffix, right - 100, 5, 20);
      return;
    case LILY_MARSH:
      sky_ = picture("sun3" + suffix, right, 4, -80);
      sky2_ = picture("sun4" + suffix, right - 100, 4, -30);
      return;
    case GEAR_PLAIN:
      if (map.mapId >= 90) break;
      sky_ = picture("sun9" + suffix, middle - 30, 4, 60);
      sky2_ = picture("sun10" + suffix, middle + 20, 4, 10);
      return;
    case RAIN_WORKS:
      sky_ = picture("sun11" + suffix, right, 4, 20);
      sky2_ = picture("sun12" + suffix, right - 80, 4, 40);
      return;
    case ROSE_DESERT:
      sky_ = picture("sun13" + suffix, right, 2, -30);
      sky2_ = picture("sun14" + suffix, right - 80, 2, 0);
      return;
    case LANTERN_CANYON:
      sky_ = picture("sun15" + suffix, middle - 30, 3, -30);
      // Just the picture matters here, as paintExtras works out the place from layer 1.
      sky2_ = picture("b113" + suffix, 0, 3, 0);  // stands on layer 1
      return;
    case FORTRESS_NIGHT:
      skyExtras_ = {picture("sun160", 90, 3, 5),    picture("sun161", 170, 3, -20),
                    picture("sun160", 250, 3, -50), picture("sun160", 320, 3, -30),
                    picture("sun161", 400, 3, -50), picture("sun161", 450, 3, 0),
                    picture("sun160", 500, 3, -40)};
      return;
  }
  sky_ = picture("sun" + std::to_string(type) + suffix, right, 3, -30);
}
