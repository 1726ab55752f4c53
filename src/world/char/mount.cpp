/*
 * Brings a mount to a flying character, carries it and sends the mount off again. comeTo watches
 * the owner's flight and calls the mount; update then takes it through COMING, RIDDEN and LEAVING
 * back to AWAY, using the camera's view to decide where it enters and leaves. paint draws a named
 * picture, a creature or one layer of a strip, depending on what setKind chose.
 */
#include "world/char/mount.h"

#include <algorithm>
#include <array>
#include <cstdlib>

#include "graphics/anchor.h"
#include "graphics/canvas.h"
#include "graphics/effect_data.h"
#include "ui/game_canvas.h"
#include "world/camera.h"
#include "world/char/char.h"
#include "world/effects/effect_image.h"
#include "world/mob/mob.h"

namespace {

// Rows of the strip by bobStep_, two steps for each: 0, 1, 2, 1.
constexpr std::array<int, 8> BOB_ROWS{0, 0, 1, 1, 2, 2, 1, 1};
constexpr std::array<int, 15> CREATURE_FRAMES{1, 1, 1, 1, 2, 2, 2, 2, 3, 3, 3, 3, 2, 2, 2};

struct Pictures {
  static ImagePtr load(const char* name) {
    return Image::loadX4(std::string("/mainImage/myTexture2d") + name);
  }

  // By race, then the second colour. A race without a layer has no picture of it.
  using Colours = std::array<ImagePtr, 2>;
  std::array<Colours, 3> front{
      {{load("thucuoi10.png"), load("thucuoi11.png")}, {load("thucuoi21.png"), load("thucuoi23.png")}, {}}};
  std::array<Colours, 3> back{
      {{}, {load("thucuoi20.png"), load("thucuoi22.png")}, {load("thucuoi30.png"), load("thucuoi31.png")}}};
  ImagePtr largeFront = load("rong.png"), largeBack = load("canhrong.png");
};

// Just outside the picture.
int leftOfView() { return Camera::instance().x - 100; }
int rightOfView() { return Camera::instance().x + GameCanvas::instance().width + 50; }

}  // namespace

void Mount::setKind(int number) {
  // A named mount keeps its number less NAMED, and paint tests this before it looks at kind_.
  pictureId_ = number >= NAMED ? number - NAMED : -1;
  kind_ = number >= 349 && number <= 351 ? OF_RACE_RECOLOURED
          : number == 396                ? LARGE
          : number == 532                ? CREATURE
                                         : OF_RACE;
}

void Mount::comeTo(const Char& owner) {
  const int above = owner.groundY - owner.y;
  // Near the ground the takeoff point moves along with the owner, so travelled_ measures the
  // flight alone.
  if (above <= 20) takeoffX_ = owner.x;
  // Past 99 the distance is no longer measured, so turning back doesn't undo it; carry resets it
  // on landing. From a takeoff at 200, the owner has to get to 270 or 130 before the mount may
  // come.
  if (travelled_ <= 99) {
    travelled_ = std::abs(takeoffX_ - owner.x);
    if (travelled_ < 70) return;
  }
  if (above > 30 && phase_ == AWAY) call(owner);
}

void Mount::call(const Char& owner) {
  const bool right = owner.direction == 1;
  phase_ = COMING;
  race_ = owner.race;
  side_ = right ? RIGHT : LEFT;
  // Enters from behind the owner, so that it flies the way the owner faces.
  x_ = right ? leftOfView() : rightOfView();
  y_ = owner.y;
  offsetX_ = right ? -33 : -19;
  offsetY_ = -17;
  bobStep_ = steps_ = 0;
}

void Mount::update(const Char& owner) {
  bobStep_ = (bobStep_ + 1) % static_cast<int>(BOB_ROWS.size());
  steps_ = steps_ >= 1000 ? 0 : steps_ + 1;
  switch (phase_) {
    case AWAY:
      // Parked outside the view, following the camera.
      x_ = leftOfView();
      y_ = Camera::instance().y - 100;
      return;
    case COMING:
      return approach(owner);
    case RIDDEN:
      return carry(owner);
    case LEAVING:
      return leave();
  }
}

void Mount::approach(const Char& owner) {
  constexpr int speed = 30;
  y_ = owner.y;
  // The distance left in the direction of flight. It is negative once the owner is behind the
  // mount, and then the mount snaps to the owner as it does for any gap under 30.
  const int way = side_ == RIGHT ? owner.x - x_ : x_ - owner.x;
  if (way >= speed) {
    x_ += side_ == RIGHT ? speed : -speed;
    return;
  }
  x_ = owner.x;
  phase_ = RIDDEN;
}

void Mount::carry(const Char& owner) {
  // Leaves at 23 or lower but is called above 30, so small changes in height between the two don't
  // send it back and forth.
  if (owner.groundY - owner.y <= 23) {
    phase_ = LEAVING;
    travelled_ = 0;
  }
  const bool right = owner.direction == 1;
  side_ = right ? RIGHT : LEFT;
  offsetX_ = !right ? -19 : kind_ == LARGE ? -38 : -31;
  offsetY_ = owner.skillPlay.anim ? -15 : -17;
  x_ = owner.x;
  y_ = owner.y;
}

void Mount::leave() {
  constexpr int speed = 20;
  // The edge is read anew each step, because the camera may move while the mount flies off.
  if (side_ == RIGHT ? x_ >= rightOfView() : x_ <= leftOfView())
    phase_ = AWAY;
  else
    x_ += side_ == RIGHT ? speed : -speed;
}

bool Mount::isInView(const Char& owner) const {
  const int left = Camera::instance().x;
  return x_ > left && x_ < left + GameCanvas::instance().width && (!owner.isOwn || phase_ != AWAY);
}

void Mount::paint(Canvas& g, const Char& owner, bool front, const EffectImage* images) const {
  if (pictureId_ >= 0) {
    if (images)
      images->paintFrame(steps_ / 2 % images->frameCount, x_, y_ + owner.bobOffset, side_, Anchor::CENTER, g);
    return;
  }
  if (kind_ == CREATURE) {
    // Drawn in the front pass alone, or it would be painted twice.
    if (front) paintCreature(g, owner.direction == 1);
    return;
  }
  const Pictures& pictures = perClient<Pictures>();
  // bobStep_ 4 gives row 2, which starts at pixel 80 in a strip with rows 40 high.
  const int row = BOB_ROWS[bobStep_];
  const auto paintRow = [&](const ImagePtr& image, int width, int height) {
    g.drawRegion(image, 0, row * height, width, height, side_, x_ + offsetX_, y_ + offsetY_ + owner.bobOffset,
                 0);
  };
  if (kind_ == LARGE) return paintRow(front ? pictures.largeFront : pictures.largeBack, 60, 60);
  // The strips by race of other characters show only while ridden; the own one also shows as it
  // comes and goes.
  if (!owner.isOwn && phase_ != RIDDEN) return;
  const auto& colours = (front ? pictures.front : pictures.back)[std::clamp(race_, 0, 2)];
  paintRow(colours[kind_ == OF_RACE_RECOLOURED ? 1 : 0], 50, 40);
}

void Mount::paintCreature(Canvas& g, bool right) const {
  MobTemplate* tmpl = Mob::findTemplate(Mob::MOUNT);
  if (!tmpl) return;
  // Loads the sprites at the first painting that finds none.
  if (!tmpl->spriteData) Mob::loadSprites(Mob::MOUNT);
  // Step 20 is index 5 of the 15, which gives frame 2.
  const int frame = CREATURE_FRAMES[steps_ % static_cast<int>(CREATURE_FRAMES.size())];
  tmpl->spriteData->paint(g, frame, x_ + (right ? -8 : 8), y_ + 35, right ? 0 : 1, 0);
}
