#include "world/map/bg_item.h"

#include <algorithm>
#include <array>

#include "base/record_store.h"
#include "base/text_scrambler.h"
#include "graphics/canvas.h"
#include "net/requests/request_service.h"
#include "ui/game_canvas.h"
#include "world/camera.h"
#include "world/char/char.h"
#include "world/effects/screen_effects.h"
#include "world/map/bg_tint_cache.h"
#include "world/map/tile_map.h"
#include "world/map/waypoint.h"

namespace {

bool isBetween(int value, int first, int last) { return value >= first && value <= last; }

bool isNeverTinted(int id) {
  return isBetween(id, 79, 92) || id == 95 || isBetween(id, 99, 115) || isBetween(id, 117, 127) ||
         isBetween(id, 132, 134) || isBetween(id, 139, 147) || id == 171 || id == 218 || id == 229;
}

// The copy that the server sent in an earlier run, unless it was damaged or has changed since.
ImagePtr storedDecorationImage(int imageId) {
  auto file =
      RecordStore::loadBytes(std::to_string(Canvas::shared().zoom) + "bgItem" + std::to_string(imageId));
  if (!file) return nullptr;
  const auto& checks = BgItem::shared().sizeChecks;
  if (!checks.empty()) {
    const bool known = imageId >= 0 && static_cast<size_t>(imageId) < checks.size();
    if (!known || static_cast<int>(file->size() % 127) != checks[imageId]) return nullptr;
  }
  TextScrambler::flipLowBits(*file);
  return Image::createFromBytes(*file);
}

}  // namespace

void BgItem::loadImage(int imageId) {
  auto& shared = BgItem::shared();
  const std::string key = std::to_string(imageId);
  if (shared.images.contains(key)) return;
  ImagePtr image = storedDecorationImage(imageId);
  if (!image) image = Image::loadX4("/mapBackGround/" + key + ".png");
  if (!image) {
    image = Image::createRGBImage({0}, 1, 1);
    RequestService::instance().requestDecorationImage(imageId);
  }
  shared.images[key] = image;
}

BgItem BgItem::placed(const BgItem& decorTemplate, int col, int row) {
  BgItem item = decorTemplate;
  item.x = col * TileMap::TILE_SIZE;
  item.y = row * TileMap::TILE_SIZE;
  return item;
}

std::string BgItem::tintKey(int imageId, int layer) {
  return std::to_string(imageId) + "blend" + std::to_string(layer) + "of" +
         std::to_string(TileMap::instance().tileSetId);
}

void BgItem::dropUnusedImages() {
  const std::string ofThisSet = "of" + std::to_string(TileMap::instance().tileSetId);
  std::erase_if(shared().images, [&ofThisSet](const auto& entry) {
    const std::string& key = entry.first;
    const size_t tint = key.find("blend");
    return !isImageInUse(key.substr(0, tint)) || (tint != key.npos && !key.ends_with(ofThisSet));
  });
}

bool BgItem::isUntinted() const {
  return Canvas::shared().zoom == 1 || TileMap::instance().isBottomExitMap() || isNeverTinted(imageId);
}

bool BgItem::isParallaxImage() const {
  return isBetween(imageId, 79, 81) || isBetween(imageId, 85, 86) || isBetween(imageId, 90, 92) ||
         isBetween(imageId, 99, 108);
}

void BgItem::prepareTint() const {
  constexpr int placeholderWidth = 4;
  if (isUntinted() || layer == 2 || layer == 4) return;
  auto& images = shared().images;
  const std::string key = tintKey(imageId, layer);
  const auto plain = images.find(std::to_string(imageId));
  if (images.contains(key) || plain == images.end() || !plain->second) return;
  if (plain->second->width > placeholderWidth) images[key] = BgTintCache::loadOrTint(plain->second, layer, imageId);
}

const ImagePtr* BgItem::findImage() const {
  const bool isPlain = layer == 2 || layer == 4 || isUntinted();
  const auto found = shared().images.find(isPlain ? std::to_string(imageId) : tintKey(imageId, layer));
  return found == shared().images.end() || !found->second ? nullptr : &found->second;
}

void BgItem::updateParallax() {
  const Camera& camera = Camera::instance();
  if (layer == 4) parallaxX = -camera.x / 2 + 100;
  if (layer == 3 && (isBetween(imageId, 67, 70) || imageId == 28)) parallaxX = -camera.x / 3 + 200;
  if (layer <= 3 && isParallaxImage()) {
    parallaxX = 50 - (camera.x >> 4);
    parallaxY = (camera.y >> 5) - 15;
  }
}

void BgItem::paint(Canvas& g) {
  constexpr int summonStatue = 279, neverShown = 96, waterfall = 11;
  if (imageId == -1 || imageId == neverShown || Char::shared().globalPause) return;
  if (imageId == summonStatue && ScreenEffects::instance().eventPercent >= 110) return;
  const ImagePtr* image = findImage();
  if (!image) return;
  updateParallax();

  const Camera& camera = Camera::instance();
  const GameCanvas& canvas = GameCanvas::instance();
  const int w = (*image)->getWidth(), h = (*image)->getHeight();
  const int left = x + dx + parallaxX, top = y + dy + parallaxY;
  const auto isSeen = [&](int from) {
    return from + w >= camera.x && from <= camera.x + canvas.width && top + h >= camera.y &&
           top <= camera.y + canvas.height;
  };
  if (isSeen(left)) {
    g.drawRegion(*image, 0, 0, w, h, transform, left, top, 0);
    if (imageId == waterfall && TileMap::instance().mapId != 122) paintWaterfall(g, left, top);
  }
  const int mirroredRight = TileMap::instance().pixelWidth - left;
  if (hasMirrorCopy() && isSeen(mirroredRight - w)) {
    g.drawRegion(*image, 0, 0, w, h, 2, mirroredRight, top, Canvas::TOP | Canvas::RIGHT);
  }
}

void BgItem::paintWaterfall(Canvas& g, int left, int top) const {
  constexpr int size = TileMap::TILE_SIZE;
  const Camera& camera = Camera::instance();
  const GameCanvas& canvas = GameCanvas::instance();
  const int frame = canvas.gameTick % 8 / 4;
  g.setClip(left, top + size, 2 * size, 14);
  for (int i = 0; i < 2; i++) {
    g.drawRegion(TileMap::instance().waterSurfaceImage, 0, frame * size, size, size, 0, left + i * size,
                 top + size, 0);
  }
  g.setClip(camera.x, camera.y, canvas.width, canvas.height);
}

bool BgItem::hasMirrorCopy() const {
  constexpr std::array alone = {156, 157, 159, 165, 167, 168, 169, 170, 238};
  return imageId >= 138 && std::ranges::find(alone, imageId) == alone.end() &&
         !isBetween(imageId, 241, 265) && TileMap::instance().isMirroredDecorMap();
}
