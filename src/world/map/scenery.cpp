#include "world/map/scenery.h"

#include <algorithm>

#include "base/bad_input.h"
#include "base/guarded.h"
#include "graphics/anchor.h"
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
  int from;           // at the top edge of this layer; 0 is the horizon of the view
  int minusHeightOf;  // higher by the height of this layer's picture; 0 for none
  int offset;         // lower by so many pixels
};

struct Drift {
  int layer, start, step;
};

struct Type {
  std::vector<Place> places;  // one for each layer
  std::array<int, 5> shifts = {1, 2, 3, 7, 8};
  std::vector<Drift> drifts = {};
  int spriteOffsetY = 12;
};

constexpr std::array<int, 5> SHORT_SHIFTS = {1, 3, 5, 7, 0};

const Type& typeOf(int type) {
  static const Type others{{{0, 1, 75}, {1, 2, 50}, {2, 3, 50}, {3, 4, 90}}, SHORT_SHIFTS};
  static const std::array<Type, 20> types{{
      /* 0*/ {{{0, 1, 70}, {1, 2, 20}, {2, 3, 30}, {3, 4, 50}}, SHORT_SHIFTS},
      /* 1*/ {{{0, 1, 120}, {1, 2, 40}, {2, 0, -90}, {3, 0, -25}}, {1, 2, 3, 7, 8}, {}, 7},
      /* 2*/ {{{0, 1, 150}, {1, 2, -60}, {2, 3, -40}, {3, 4, -10}, {4, 5, 0}}, {1, 2, 3, 7, 8}, {{3, 1, 2}}},
      /* 3*/ {{{0, 1, 10}, {1, 0, 80}, {2, 3, -10}}},
      /* 4*/ {{{0, 1, 130}, {1, 2, 0}, {2, 3, -20}, {2, 3, -80}}, {1, 2, 3, 7, 8}, {{2, 1, 1}}},
      /* 5*/ {{{0, 1, 40}, {1, 2, 10}, {2, 3, 15}, {3, 4, 50}}},
      /* 6*/ {{{0, 1, 100}, {1, 2, -30}, {2, 3, 10}, {3, 4, 15}, {4, 5, 15}}, {1, 2, 3, 7, 8}, {{1, 1, 2}}},
      /* 7*/ {{{0, 1, 20}, {1, 2, 15}, {2, 3, 20}, {2, 3, -10}}},
      /* 8*/ {{{0, 0, 47}, {1, 2, -10}, {2, 3, 40}, {3, 4, 10}}, {1, 2, 3, 7, 8}, {}, 8},
      /* 9*/ {{{0, 1, 100}, {1, 2, 22}, {2, 3, 50}, {3, 4, 0}}},
      /*10*/ {{{0, 1, -45}, {1, 2, -10}}},
      /*11*/ {{{0, 1, 60}, {1, 2, 5}, {2, 3, -15}}, {1, 2, 0, 7, 8}, {}, 7},
      /*12*/ {{{0, 0, 40}, {1, 0, -40}, {2, 0, -40}}, {1, 2, 3, 7, 8}, {{1, 1, 2}, {2, 1, 1}}},
      /*13*/ {{{0, 0, -80}, {1, 0, 0}}},
      /*14*/ others,
      /*15*/ {{{0, 0, -20}, {1, 0, -80}}},
      /*16*/ others,
      /*17*/ others,
      /*18*/ others,
      /*19*/
      {{{0, 1, 150}, {1, 2, -60}, {2, 3, -40}, {3, 4, -10}, {4, 5, 0}},
       {1, 2, 3, 7, 8},
       {{2, 2, 2}, {3, 1, 1}}},
  }};
  return type >= 0 && type < static_cast<int>(types.size()) ? types[type] : others;
}

// Width and height of a usable picture are at least 1.
ImagePtr loadPicture(const std::string& path) {
  const ImagePtr image = Image::load("/bg/" + path + ".png");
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
  if (type != 4 && type != 9) return;
  const auto kind = type == 4 ? BgEffect::Lightning : BgEffect::Dots;
  const auto isKind = [&](const auto& effect) { return effect->kind == kind; };
  if (std::ranges::none_of(BgEffect::shared().layers, isKind)) BgEffect::add(kind);
}

}  // namespace

void Scenery::loadBackground(int type) {
  TileMap& map = TileMap::instance();
  BgEffect::shared().fogY = map.pixelHeight - (bgType == 12 ? 100 : 160);
  guarded("BgEffect::resetWaterLine", BgEffect::resetWaterLine);
  const bool dependsOnMap = type == 8;  // its height and its sky do
  const bool isLoaded = type == map.lastBgType && map.bgVariant == map.lastBgVariant &&
                        (!dependsOnMap || map.mapId == map.lastBgMap);
  if (type == -1 || isLoaded) return addWeatherOf(type);

  map.lastBgType = type;
  map.lastBgVariant = map.bgVariant;
  map.lastBgMap = map.mapId;
  bgType = type;
  bgLoadOk = true;
  const bool ended = guarded("Scenery::loadBackground", [&] {
    applyType(type);
    if (GameCanvas::instance().lowGraphic) {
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
  if (begins || lightningStep_ > 0) lightningStep_ = (lightningStep_ + 1) % (flashSteps + 1);
}

void Scenery::applyType(int type) {
  const Type& row = typeOf(type);
  layerCount_ = static_cast<int>(row.places.size());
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

  Canvas::shared().spriteOffsetY = type == 0 && TileMap::instance().bgVariant == 2 ? 8 : row.spriteOffsetY;
  bgSkyColor = skyColorOf(type);
  if (type == 0) pillarImage_ = loadPicture("caycot");
}

int Scenery::skyColorOf(int type) const {
  const auto& colors = Anchor::BACKGROUND_COLORS;
  if (type < 0) throw BadInput("no background has the type " + std::to_string(type));
  if (type < static_cast<int>(colors.size())) return colors[type];
  const ImagePtr farthest = loadPicture("b" + std::to_string(type) + "3" + variantSuffix());
  return farthest ? topColorOf(*farthest) : colors.back();
}

void Scenery::loadLayers(int type) {
  constexpr int specialVariant = 100;
  static const std::vector<std::string> specialLayers = {"b100", "b100", "b82-1", "b93"};
  const bool isSpecial = TileMap::instance().bgVariant == specialVariant;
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
      layer.image = loadPicture(name + "0");
    }
    if (!layer.image) bgLoadOk = false;  // the others show in front of a black canvas
    layer.width = Image::getWidth(layer.image);
    layer.height = Image::getHeight(layer.image);
  }
}

void Scenery::layOut(int type) {
  const std::vector<::Place>& places = typeOf(type).places;
  for (size_t i = 0; i < places.size(); i++) {
    const ::Place& place = places[i];
    const int from = place.from == 0 ? Camera::instance().feetY() : layers_[place.from - 1].y;
    const int height = place.minusHeightOf == 0 ? 0 : layers_[place.minusHeightOf - 1].height;
    layers_[i].y = from - height + place.offset;
  }
  if (type != 8 || TileMap::instance().mapId != MapId::CLOCK_TOWER) return;
  for (int i = 0; i < layerCount_; i++) layers_[i].y -= 100;
}

void Scenery::loadSky(int type) {
  const int width = Camera::instance().width;
  const int middle = width / 2, right = width - width / 3;
  const std::string suffix = variantSuffix();
  const auto picture = [&](const std::string& name, int x, int level, int dy) {
    return SkyPicture{loadPicture(name), x, layer(level).y + dy};
  };
  TileMap& map = TileMap::instance();
  map.waterSurfaceImage = Image::load(type == 19 ? "/tWater/water_flow_32" : "/tWater/wts");

  switch (type) {
    case 0:
    case 12:
    case 19:
      return;
    case 2:
      sky_ = picture("sun0", middle + 50, 5, -40);
      return;
    case 4:
      sky_ = picture("sun2", middle + 30, 4, 0);
      return;
    case 5:
      sky_ = picture("sun8" + suffix, middle - 50, 4, 20);
      sky2_ = picture("sun7" + suffix, middle + 20, 4, -30);
      return;
    case 6:
      sky_ = picture("sun5" + suffix, right, 5, 0);
      sky2_ = picture("sun6" + suffix, right - 100, 5, 20);
      return;
    case 7:
      sky_ = picture("sun3" + suffix, right, 4, -80);
      sky2_ = picture("sun4" + suffix, right - 100, 4, -30);
      return;
    case 8:
      if (map.mapId >= 90) break;
      sky_ = picture("sun9" + suffix, middle - 30, 4, 60);
      sky2_ = picture("sun10" + suffix, middle + 20, 4, 10);
      return;
    case 9:
      sky_ = picture("sun11" + suffix, right, 4, 20);
      sky2_ = picture("sun12" + suffix, right - 80, 4, 40);
      return;
    case 10:
      sky_ = picture("sun13" + suffix, right, 2, -30);
      sky2_ = picture("sun14" + suffix, right - 80, 2, 0);
      return;
    case 11:
      sky_ = picture("sun15" + suffix, middle - 30, 3, -30);
      sky2_ = picture("b113" + suffix, 0, 3, 0);  // stands on layer 1
      return;
    case 16:
      skyExtras_ = {picture("sun160", 90, 3, 5),    picture("sun161", 170, 3, -20),
                    picture("sun160", 250, 3, -50), picture("sun160", 320, 3, -30),
                    picture("sun161", 400, 3, -50), picture("sun161", 450, 3, 0),
                    picture("sun160", 500, 3, -40)};
      return;
  }
  sky_ = picture("sun" + std::to_string(type) + suffix, right, 3, -30);
}
