/*
 * Cuts a picture into frames stacked from top to bottom and paints one of them. Packaged effects
 * take their measures from a fixed table and share their pictures through a cache for the client;
 * other strips are measured from the picture itself. If there is no picture, the sizes and the
 * frame count stay 0.
 */
#include "world/effects/effect_image.h"

#include <algorithm>
#include <array>
#include <map>

#include "base/client.h"
#include "graphics/canvas.h"
#include "graphics/image_cache.h"

namespace {

// The packaged skill effects by id.
struct Strip {
  int width, height, frames;  // game pixels of the whole strip
};
// The index is the effect id, so the order must not change. Id 1 is 30 wide and 120 high with 4
// frames, which makes each frame 30 high.
constexpr std::array<Strip, 53> STRIPS{{
    {68, 264, 4}, {30, 120, 4}, {66, 280, 4},  {0, 0, 1},    {111, 68, 2}, {90, 68, 2},   {125, 68, 2},
    {47, 282, 6}, {10, 40, 4},  {92, 525, 7},  {62, 372, 6}, {80, 352, 4}, {80, 352, 4},  {80, 352, 4},
    {72, 240, 3}, {20, 42, 3},  {65, 160, 4},  {50, 300, 6}, {84, 168, 2}, {90, 540, 6},  {180, 900, 6},
    {62, 186, 3}, {34, 80, 4},  {140, 560, 4}, {64, 600, 6}, {36, 200, 5}, {35, 200, 5},  {50, 250, 5},
    {50, 240, 6}, {68, 264, 4}, {30, 120, 4},  {92, 525, 7}, {62, 372, 6}, {80, 352, 4},  {80, 352, 4},
    {80, 352, 4}, {72, 240, 3}, {20, 42, 3},   {65, 160, 4}, {50, 300, 6}, {50, 300, 6},  {84, 168, 2},
    {84, 168, 2}, {90, 540, 6}, {180, 900, 6}, {62, 186, 3}, {34, 80, 4},  {140, 560, 4}, {140, 560, 4},
    {64, 600, 6}, {35, 200, 5}, {50, 250, 5},  {50, 240, 6},
}};

// Effects come and go by the dozen; their pictures stay.
struct Packaged {
  std::map<int, ImagePtr> images;
};

ImagePtr packaged(int id) {
  const auto [entry, isNew] = perClient<Packaged>().images.try_emplace(id);
  // A failed load stays in the map as null, so it isn't tried again.
  if (isNew) entry->second = Image::loadX4("/e/e_" + std::to_string(id) + ".png");
  return entry->second;
}

}  // namespace

EffectImage::EffectImage(int skillEffectId) : id(skillEffectId) {
  // An id outside the table is still kept in the member, but nothing is loaded for it.
  if (id < 0 || id >= static_cast<int>(STRIPS.size())) return;
  image = packaged(id);
  if (!image) return;
  frameWidth = STRIPS[id].width;
  frameHeight = STRIPS[id].height / STRIPS[id].frames;
  frameCount = STRIPS[id].frames;
}

EffectImage::EffectImage(ImagePtr strip, int width, int height) : image(std::move(strip)) {
  if (!image) return;
  frameWidth = width;
  frameHeight = height;
  // A picture 130 high with frames of 40 has 3 frames; the rest is ignored. A height of 0, or one
  // above the picture's, still counts as one frame.
  frameCount = std::max(1, height == 0 ? 0 : image->getHeight() / height);
}

std::shared_ptr<EffectImage> EffectImage::byName(const std::string& name) {
  const CachedImage& found = ImageCache::get(name);
  // The check for frames also protects the division below.
  if (!found.image || found.frames < 1) return nullptr;
  const int height = std::max(1, found.image->getHeight() / found.frames);
  return std::make_shared<EffectImage>(found.image, found.image->getWidth(), height);
}

void EffectImage::paintFrame(int frame, int x, int y, int transform, int anchor, Canvas& g) const {
  // Negative frames show the last one too, not the first.
  const int shown = frame < 0 || frame >= frameCount ? frameCount - 1 : frame;
  g.drawRegion(image, 0, shown * frameHeight, frameWidth, frameHeight, transform, x, y, anchor);
}
