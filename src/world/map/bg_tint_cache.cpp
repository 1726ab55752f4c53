/*
 * Blends decoration pictures with the colour of the current tile set and stores the result as PNG,
 * so that it can be loaded later instead of being made again. A record's name holds zoom, image,
 * layer and tile set, so each combination has a copy of its own. When a new picture arrives, the
 * old copies go and the map's decorations are tinted afresh.
 */
#include "world/map/bg_tint_cache.h"

#include <algorithm>

#include "base/record_store.h"
#include "graphics/canvas.h"
#include "world/map/tile_map.h"

namespace {

struct Tint {
  // Strength of the blend for each of the two layers; 0 leaves the picture as it is.
  float layer1 = 0, layer3 = 0;
  int rgb = 0;
};

Tint tintOfTileSet(int tileSet) {
  switch (tileSet) {
    // clang-format off
    case 0:
    case 8: return {};
    case 1: return {0.3f, 0, 0x0C5414};
    case 2: return {0.35f, 0, 0x0B480B};
    case 3: return {0.1f, 0, 0x3CB2F7};
    case 4: return {0.2f, 0.1f, 0xE8F0C8};
    case 5: return {0.3f, 0.1f, 0x144C02};
    case 6: return {0.35f, 0.15f, 0x31E8F7};
    case 7: return {0.3f, 0.15f, 0x066A1E};
    case 9: return {0.3f, 0.15f, 0x6C4100};
    case 10: return {0.3f, 0.15f, 0xB8D6DB};
    case 11: return {0.2f, 0, 0xE3F0C8};
    default: return {0.3f, 0.15f, 0x000000};
      // clang-format on
  }
}

std::string recordOf(int imageId, int layer, int tileSet) {
  return "x" + std::to_string(Canvas::shared().zoom) + "blend" + std::to_string(imageId) + "layer" +
         std::to_string(layer) + "of" + std::to_string(tileSet);
}
std::string recordOf(int imageId, int layer) {
  return recordOf(imageId, layer, TileMap::instance().tileSetId);
}

void forgetCopies(int imageId) {
  std::erase_if(BgItem::shared().images, [imageId](const auto& entry) {
    return entry.first.imageId == imageId && entry.first.layer != 0;
  });
  const TileMap& map = TileMap::instance();
  // Covers the current tile set too when its id lies past the rules.
  const int tileSets = std::max(static_cast<int>(map.tileRules.size()), map.tileSetId);
  for (const int layer : {1, 3}) {
    for (int set = 0; set <= tileSets; set++) RecordStore::deleteRecord(recordOf(imageId, layer, set));
  }
}

}  // namespace

ImagePtr BgTintCache::tint(const ImagePtr& image, int layer, int imageId) {
  const Tint tint = tintOfTileSet(TileMap::instance().tileSetId);
  const float level = layer == 1 ? tint.layer1 : layer == 3 ? tint.layer3 : 0;
  const ImagePtr tinted = level > 0 ? Canvas::blend(image, level, tint.rgb) : image;
  if (!tinted) return nullptr;
  // An untinted picture is stored as well; if the encoding gives nothing, the picture is still
  // returned.
  if (const Bytes png = engine::encodePng(*tinted->texture); !png.empty()) {
    RecordStore::saveBytes(recordOf(imageId, layer), png);
  }
  return tinted;
}

ImagePtr BgTintCache::loadOrTint(const ImagePtr& image, int layer, int imageId) {
  if (const auto stored = RecordStore::loadBytes(recordOf(imageId, layer))) {
    // A copy that can't be decoded is made anew below.
    if (ImagePtr tinted = Image::createFromBytes(*stored)) return tinted;
  }
  return tint(image, layer, imageId);
}

void BgTintCache::onImageArrived(int imageId) {
  // Must come first, or prepareTint would find the old copy and stop.
  forgetCopies(imageId);
  for (const BgItem& item : TileMap::instance().decorations) {
    if (item.imageId == imageId) item.prepareTint();
  }
}
