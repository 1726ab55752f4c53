/*
 * Runs two puffs of dust, one for each side, through five pictures each. A puff drifts outwards
 * and upwards by a pixel an update and is free again after its last picture.
 */
#include "world/effects/dust.h"

#include <string>

#include "graphics/canvas.h"
#include "ui/game_canvas.h"

void Dust::loadImages() {
  if (GameCanvas::instance().lowGraphic) return;
  for (size_t set = 0; set < images_.size(); set++) {
    for (size_t frame = 0; frame < images_[set].size(); frame++) {
      images_[set][frame] = Image::loadX4("/e/d" + std::to_string(set) + std::to_string(frame) + ".png");
    }
  }
}

void Dust::spawn(int direction, int x, int y) {
  Puff& puff = puffs_[direction == 1 ? 0 : 1];
  // A puff still in the air isn't restarted, so calling this at every step of a run is fine.
  if (!GameCanvas::instance().lowGraphic && puff.step == -1) puff = {x, y, 0};
}

void Dust::update() {
  constexpr int outward[] = {-1, 1};
  for (size_t i = 0; i < puffs_.size(); i++) {
    Puff& puff = puffs_[i];
    if (puff.step == -1) continue;
    puff.x += outward[i];
    puff.y--;
    // Freed before paint() could use a step past the last picture.
    if (++puff.step == static_cast<int>(images_[i].size())) puff.step = -1;
  }
}

void Dust::paint(Canvas& g) const {
  for (size_t i = 0; i < puffs_.size(); i++) {
    const Puff& puff = puffs_[i];
    if (puff.step == -1) continue;
    const int feet = puff.y + Canvas::shared().spriteOffsetY;
    g.drawImage(images_[i][puff.step], puff.x, feet, Canvas::BOTTOM | Canvas::HCENTER);
  }
}
