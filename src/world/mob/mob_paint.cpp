/*
 * Paints a mob in layers: ground shadow, body, then the HP bar if the own character has it in
 * focus. A held mob is painted at its held position instead, without shadow or bar. The body is
 * either a disguise picture or a frame of the sprite data, and paintHpBar() can join several bar
 * pictures into a wider one.
 */
#include <algorithm>

#include "graphics/anchor.h"
#include "graphics/canvas.h"
#include "graphics/effect_data.h"
#include "graphics/small_image_table.h"
#include "ui/game_canvas.h"
#include "world/camera.h"
#include "world/char/life_marks.h"
#include "world/char/own_char.h"
#include "world/map/ground_shadow.h"
#include "world/map/tile_map.h"
#include "world/mob/mob.h"

bool Mob::isInView() const {
  // Sprite data may still be absent or have no picture yet; until both are there the mob counts as
  // out of view and its body is not painted.
  const EffectData* data = sprites();
  return data && data->image && state != MobState::Gone && Camera::instance().shows(x, y);
}

void Mob::paint(Canvas& g) {
  if (hidden) return;
  if (held) return paintHeld(g, sprites(), currentFrame_);
  // The shadow lies at groundY_ rather than y, and it is painted before the blink test, so it
  // stays while the body blinks.
  if (state != MobState::Gone) paintGroundShadow(g, TileMap::instance().shadowImage, x, groundY_);
  // dieTicks is above 0 only once the dying body has touched the ground, so it does not blink
  // during the first fall.
  const bool blinksOut = state == MobState::Dying && dieTicks >= 1 && everyNth(3);
  if (!isInView() || blinksOut) return;
  paintSprite(g, sprites(), currentFrame_, y + bobOffset_);
  if (!Char::getOwnChar().focus.mob.is(this) || state == MobState::Dying || hp <= 0) return;
  paintHpBar(g, 1, hpShownPercent);
}

void Mob::paintHeld(Canvas& g, const EffectData* data, int frame) const {
  const bool mirrored = direction != 1;
  if (disguised)
    SmallImageTable::paint(g, disguiseImageId, heldX, heldY, mirrored ? 2 : 0, Anchor::BOTTOM_CENTER);
  else if (data)
    data->paint(g, frame, heldX, heldY, mirrored ? 1 : 0, 2);
}

void Mob::paintSprite(Canvas& g, const EffectData* data, int frame, int atY) const {
  const bool mirrored = direction != 1;
  if (disguised)
    SmallImageTable::paint(g, disguiseImageId, x, atY + Canvas::shared().spriteOffsetY - 9, mirrored ? 2 : 0,
                           Anchor::BOTTOM_CENTER);
  else if (data)
    data->paint(g, frame, x, atY, mirrored ? 1 : 0, 0);
}

void Mob::paintHpBar(Canvas& g, int pictures, int trailPercent) const {
  if (!hpFillImage_) return;
  const int width = Image::getWidth(hpFillImage_), height = Image::getHeight(hpFillImage_);
  const int left = x - pictures * width / 2, top = y - bodyHeight - 5;
  const ImagePtr& frame = LifeMarks::instance().frame;
  for (int i = 0; i < pictures; ++i) g.drawImage(frame, left + i * width, top);
  // The white strip goes under the fill, so it shows only where the trail reaches further than the
  // current HP.
  if (trailPercent > 0) {
    g.setColor(0xFFFFFF);
    g.fillRect(left, top, pictures * width * trailPercent / 100, 2);
  }
  // The fill runs across all pictures as one bar. With two pictures 30 wide and 75 percent HP,
  // filled is 45: the first picture gets 30 pixels and the second 15.
  const int filled = pictures * width * hpPercent / 100;
  for (int i = 0; i < pictures; ++i) {
    const int part = std::clamp(filled - i * width, 0, width);
    if (part > 0) g.drawRegion(hpFillImage_, 0, 0, part, height, 0, left + i * width, top, Anchor::TOP_LEFT);
  }
}
