/*
 * Loads, tints and paints the decorations of a map. loadImage has to come first, as it puts the
 * plain picture into the shared images; prepareTint makes the tinted one from it, and paint looks
 * up whichever picture() names and paints nothing if that is absent. The shared images are keyed
 * by image id, layer and tile set, so decorations that look alike share one picture. Parallax
 * offsets are worked out from the camera at each paint.
 */
#include "world/map/bg_item.h"

#include <algorithm>
#include <array>

#include "base/record_store.h"
#include "base/size_check.h"
#include "base/text_scrambler.h"
#include "graphics/canvas.h"
#include "net/map_id.h"
#include "net/requests/request_service.h"
#include "ui/game_canvas.h"
#include "world/camera.h"
#include "world/effects/screen_effects.h"
#include "world/map/bg_tint_cache.h"
#include "world/map/tile_map.h"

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
    // Once there are checks, an id without one is refused; with no checks at all the copy is taken
    // as it is.
    const bool known = imageId >= 0 && static_cast<size_t>(imageId) < checks.size();
    if (!known || sizeCheck(file->size()) != checks[imageId]) return nullptr;
  }
  TextScrambler::flipLowBits(*file);
  return Image::createFromBytes(*file);
}

}  // namespace

void BgItem::loadImage(int imageId) {
  auto& images = shared().images;
  if (images.contains({imageId})) return;
  ImagePtr image = storedDecorationImage(imageId);
  if (!image) image = Image::loadX4("/mapBackGround/" + std::to_string(imageId) + ".png");
  if (!image) {
    // The blank picture also marks the id as loaded, so a further call returns early and doesn't
    // ask the server a second time.
    image = Image::createRGBImage({0}, 1, 1);
    RequestService::instance().requestDecorationImage(imageId);
  }
  images[{imageId}] = image;
}

BgItem BgItem::placed(const BgItem& decorTemplate, int col, int row) {
  BgItem item = decorTemplate;
  item.x = col * TileMap::TILE_SIZE;
  item.y = row * TileMap::TILE_SIZE;
  return item;
}

BgItem::Picture BgItem::picture() const {
  const TileMap& map = TileMap::instance();
  const bool isTinted = (layer == 1 || layer == 3) && Canvas::shared().zoom > 1 && !map.isBottomExitMap() &&
                        !isNeverTinted(imageId);
  // The short form leaves layer and tile set at 0, the key of the plain picture.
  return isTinted ? Picture{imageId, layer, map.tileSetId} : Picture{imageId};
}

void BgItem::dropUnusedImages() {
  const int tileSet = TileMap::instance().tileSetId;
  std::erase_if(shared().images, [tileSet](const auto& entry) {
    // Plain pictures outlive a change of tile set, tinted ones don't. usedImages and tileSetId
    // must already be those of the new map.
    const Picture& picture = entry.first;
    return !shared().usedImages.contains(picture.imageId) ||
           (picture.layer != 0 && picture.tileSet != tileSet);
  });
}

bool BgItem::isParallaxImage() const {
  return isBetween(imageId, 79, 81) || isBetween(imageId, 85, 86) || isBetween(imageId, 90, 92) ||
         isBetween(imageId, 99, 108);
}

void BgItem::prepareTint() const {
  constexpr int placeholderWidth = 4;
  auto& images = shared().images;
  const auto plain = images.find({imageId});
  if (images.contains(picture()) || plain == images.end() || !plain->second) return;
  // So narrow a picture is taken for the blank one; tinting it would store a useless copy.
  if (plain->second->width <= placeholderWidth) return;
  images[picture()] = BgTintCache::loadOrTint(plain->second, layer, imageId);
}

// At most one of the cases fits a decoration. With camera.x at 160, a parallax image up to layer 3
// gets 50 - 10 = 40, and layer 4 gets -80 + 100 = 20.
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
  if (imageId == -1 || imageId == neverShown) return;
  if (imageId == summonStatue && ScreenEffects::instance().eventPercent >= 110) return;
  const auto found = shared().images.find(picture());
  if (found == shared().images.end() || !found->second) return;
  const ImagePtr& image = found->second;
  // Has to run before left and top are worked out from its offsets.
  updateParallax();

  const Camera& camera = Camera::instance();
  const GameCanvas& canvas = GameCanvas::instance();
  const int w = image->getWidth(), h = image->getHeight();
  const int left = x + dx + parallaxX, top = y + dy + parallaxY;
  const auto isSeen = [&](int from) {
    return from + w >= camera.x && from <= camera.x + canvas.width && top + h >= camera.y &&
           top <= camera.y + canvas.height;
  };
  if (isSeen(left)) {
    g.drawRegion(image, 0, 0, w, h, transform, left, top, 0);
    if (imageId == waterfall && TileMap::instance().mapId != MapId::FIVE_PEAKS) paintWaterfall(g, left, top);
  }
  // Reflected about the middle of the map: with a pixelWidth of 1000, left at 100 and w at 50, the
  // copy covers 850 to 900.
  const int mirroredRight = TileMap::instance().pixelWidth - left;
  if (hasMirrorCopy() && isSeen(mirroredRight - w)) {
    g.drawRegion(image, 0, 0, w, h, 2, mirroredRight, top, Canvas::TOP | Canvas::RIGHT);
  }
}

void BgItem::paintWaterfall(Canvas& g, int left, int top) const {
  constexpr int size = TileMap::TILE_SIZE;
  const Camera& camera = Camera::instance();
  const GameCanvas& canvas = GameCanvas::instance();
  // Two frames of four ticks each.
  const int frame = canvas.gameTick % 8 / 4;
  g.setClip(left, top + size, 2 * size, 14);
  for (int i = 0; i < 2; i++) {
    g.drawRegion(TileMap::instance().waterSurfaceImage, 0, frame * size, size, size, 0, left + i * size,
                 top + size, 0);
  }
  // The narrow clip would otherwise cut off what is painted next.
  g.setClip(camera.x, camera.y, canvas.width, canvas.height);
}

bool BgItem::hasMirrorCopy() const {
  constexpr std::array alone = {156, 157, 159, 165, 167, 168, 169, 170, 238};
  return imageId >= 138 && std::ranges::find(alone, imageId) == alone.end() &&
         !isBetween(imageId, 241, 265) && TileMap::instance().isMirroredDecorMap();
}
