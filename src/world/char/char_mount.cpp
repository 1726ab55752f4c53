#include <algorithm>
#include <array>
#include <cstdlib>

#include "app/game_canvas.h"
#include "graphics/anchor.h"
#include "graphics/canvas.h"
#include "graphics/effect_data.h"
#include "world/char/char.h"
#include "world/effects/effect_image.h"
#include "world/item/item.h"
#include "world/map/tile_map.h"
#include "world/mob/mob.h"
#include "world/world_screen.h"

// The mount: it flies in when its owner is high enough above the ground, carries it, and leaves again.

namespace {

constexpr int NAMED_MOUNT = 30000;  // from here on the mount has pictures of its own
constexpr int MOB_OF_MOUNT = 50;
constexpr int FLIES_LEFT = 0, FLIES_RIGHT = 2;
constexpr std::array<int, 8> bobRows{0, 0, 1, 1, 2, 2, 1, 1};
constexpr std::array<int, 15> mobFrames{1, 1, 1, 1, 2, 2, 2, 2, 3, 3, 3, 3, 2, 2, 2};

struct Pictures {
  static ImagePtr load(const char* name) { return Image::loadX4(std::string("/mainImage/myTexture2d") + name); }

  // By race, then the second colour. A race without a layer has no picture of it.
  using Colours = std::array<ImagePtr, 2>;
  std::array<Colours, 3> front{{{load("thucuoi10.png"), load("thucuoi11.png")},
                                {load("thucuoi21.png"), load("thucuoi23.png")},
                                {}}};
  std::array<Colours, 3> back{{{}, {load("thucuoi20.png"), load("thucuoi22.png")},
                               {load("thucuoi30.png"), load("thucuoi31.png")}}};
  ImagePtr largeFront = load("rong.png"), largeBack = load("canhrong.png");
};

}  // namespace

void Char::checkCallMount() {
  if (isOwn) hasMount = findMountKind() && !TileMap::getInstance().forbidsMounts();
  if (!hasMount) return;
  const int above = groundY - y;
  if (above <= 20) mountTakeoffX = x;
  if (mountTravel <= 99) {
    mountTravel = std::abs(mountTakeoffX - x);
    if (mountTravel < 70) return;
  }
  if (above <= 30 || mountComing || mountLeaving) return;
  callMount();
  mountComing = true;
}

void Char::callMount() {
  const WorldScreen::Shared& world = WorldScreen::shared();
  mountRace = race;
  mountStep = 30;
  if (direction == 1) {
    mountSide = FLIES_RIGHT;
    mountX = world.cameraX - 100;
    mountOffsetX = -33;
  } else {
    mountSide = FLIES_LEFT;
    mountX = world.cameraX + GameCanvas::getInstance().width + 50;
    mountOffsetX = -19;
  }
  mountRideOffsetY = -17;
  mountY = y;
  mountRiding = mountLeaving = false;
  mountBobIndex = mountTimer = 0;
}

bool Char::findMountKind() {
  const auto isMount = [](const ItemPtr& item) {
    return item && (item->isType(ItemTemplate::Mount) || item->isType(ItemTemplate::Mount2));
  };
  const auto found = std::find_if(bodyItems.begin(), bodyItems.end(), isMount);
  mountKindA = mountKindB = mountKindC = false;
  mountId = -1;
  if (found == bodyItems.end()) return false;
  const ItemTemplate& tmpl = *(*found)->tmpl;
  if (tmpl.partId >= 0) mountId = tmpl.partId + NAMED_MOUNT;
  mountKindA = mountId < 0 && tmpl.id >= 349 && tmpl.id <= 351;
  mountKindB = mountId < 0 && tmpl.id == 396;
  mountKindC = mountId < 0 && tmpl.id == 532;
  return true;
}

void Char::updateMount() {
  mountBobIndex = (mountBobIndex + 1) % static_cast<int>(bobRows.size());
  mountTimer = mountTimer >= 1000 ? 0 : mountTimer + 1;
  if (mountRiding)
    rideMount();
  else if (mountComing)
    mountComes();
  else
    mountLeaves();
}

void Char::mountComes() {
  mountY = y;
  const int way = mountSide == FLIES_RIGHT ? x - mountX : mountX - x;
  if (way >= mountStep) {
    mountX += mountSide == FLIES_RIGHT ? mountStep : -mountStep;
    return;
  }
  mountX = x;
  mountRiding = true;
  mountLeaving = false;
}

void Char::mountLeaves() {
  const WorldScreen::Shared& world = WorldScreen::shared();
  if (!mountLeaving) {
    mountX = world.cameraX - 100;
    mountY = world.cameraY - 100;
    return;
  }
  const bool right = mountSide == FLIES_RIGHT;
  const bool isOut = right ? mountX >= world.cameraX + GameCanvas::getInstance().width + 50
                           : mountX <= world.cameraX - 100;
  if (isOut)
    mountComing = mountRiding = mountLeaving = false;
  else
    mountX += right ? 20 : -20;
}

void Char::rideMount() {
  if (groundY - y <= 23 && !mountLeaving) {
    mountComing = mountRiding = false;
    mountLeaving = true;
    mountTravel = 0;
  }
  frame = stateTick % 15 > 4 ? 1 : 0;
  powerSparkles();
  mountSide = direction == 1 ? FLIES_RIGHT : FLIES_LEFT;
  mountOffsetX = direction != 1 ? -19 : mountKindB ? -38 : -31;
  mountRideOffsetY = skillAnimFrames() ? -15 : -17;
  mountX = x;
  mountY = y;
}

void Char::paintMountBack(Canvas& g) { paintMount(g, false); }

void Char::paintMountFront(Canvas& g) { paintMount(g, true); }

void Char::paintMount(Canvas& g, bool front) {
  const int left = WorldScreen::shared().cameraX;
  if (mountX <= left || mountX >= left + GameCanvas::getInstance().width) return;
  if (isOwn && !mountComing && !mountRiding && !mountLeaving) return;

  if (mountId >= NAMED_MOUNT) {
    if (const EffectImage* strip = namedStrip(front ? MountFront : MountBack, mountId - NAMED_MOUNT))
      strip->paintFrame(mountTimer / 2 % strip->frameCount, mountX, mountY + bobOffset, mountSide, Anchor::CENTER, g);
    return;
  }
  if (mountKindC) {
    if (front) paintMobMount(g);
    return;
  }
  const Pictures& pictures = perClient<Pictures>();
  const int row = bobRows[mountBobIndex];
  const auto paintRow = [&](const ImagePtr& image, int width, int height) {
    g.drawRegion(image, 0, row * height, width, height, mountSide, mountX + mountOffsetX,
                 mountY + mountRideOffsetY + bobOffset, 0);
  };
  if (mountKindB) return paintRow(front ? pictures.largeFront : pictures.largeBack, 60, 60);
  if (!isOwn && !mountRiding) return;
  const int kind = std::clamp(mountRace, 0, 2);
  paintRow((front ? pictures.front : pictures.back)[kind][mountKindA ? 1 : 0], 50, 40);
}

void Char::paintMobMount(Canvas& g) const {
  MobTemplate* tmpl = Mob::findTemplate(MOB_OF_MOUNT);
  if (!tmpl) return;
  if (!tmpl->spriteData) Mob::loadSprites(MOB_OF_MOUNT);
  const bool right = direction == 1;
  const int frame = mobFrames[mountTimer % static_cast<int>(mobFrames.size())];
  tmpl->spriteData->paint(g, frame, mountX + (right ? -8 : 8), mountY + 35, right ? 0 : 1, 0);
}
