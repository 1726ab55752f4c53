/*
 * Moves up to two splinters sideways and upward for six steps. A step of -1 marks a free place,
 * which add looks for and update gives back.
 */
#include "world/effects/hit_sparks.h"

#include <algorithm>
#include <string>

#include "graphics/canvas.h"

void HitSparks::add(int x, int y, int direction) {
  for (size_t i = 0; i < images_.size(); i++) {
    // Loaded at the first blow; paint finds the images ready because no spark lives before an add.
    if (!images_[i]) images_[i] = Image::loadX4("/e/sp" + std::to_string(i));
  }
  const auto free = std::ranges::find(sparks_, -1, &Spark::step);
  if (free != sparks_.end()) *free = {x, y, direction, 0};
}

void HitSparks::update() {
  constexpr int lastStep = 5, speed = 4;
  for (Spark& spark : sparks_) {
    if (spark.step == -1) continue;
    spark.x += spark.direction * speed;
    spark.y--;
    if (++spark.step > lastStep) spark.step = -1;
  }
}

void HitSparks::paint(Canvas& g) const {
  for (const Spark& spark : sparks_) {
    if (spark.step == -1) continue;
    // Steps 0 to 5 show images 0, 0, 1, 1, 2, 2; a longer life would need more images.
    const ImagePtr& image = images_[spark.step / 2];
    g.drawRegion(image, 0, 0, Image::getWidth(image), Image::getHeight(image), spark.direction == 1 ? 0 : 2,
                 spark.x, spark.y, Canvas::HCENTER | Canvas::VCENTER);
  }
}

void HitSparks::clear() { sparks_.fill({}); }
