/*
 * Makes the weather of a map and keeps it moving. Each kind holds a set of small pieces or a
 * single ship; update moves them and brings back those that have left, and the paint methods draw
 * them in separate layers, from the sky to the front. Rain, flakes, ship and shimmer are placed by
 * the camera in map coordinates, while stars and dots are spread over the screen's width. Pictures
 * loaded by name are shared through a store for each client.
 */
#include "world/effects/weather.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <map>
#include <string>
#include <vector>

#include "base/client.h"
#include "base/game_util.h"
#include "graphics/anchor.h"
#include "graphics/canvas.h"
#include "graphics/image.h"
#include "graphics/small_image_table.h"
#include "ui/game_canvas.h"
#include "world/camera.h"
#include "world/effects/bg_effect.h"
#include "world/map/tile_map.h"
#include "world/map/transport.h"

namespace {

int between(int low, int high) { return GameUtil::randomRange(low, high); }

// The part of the map that the camera shows.
struct View {
  // Read from the camera when the view is made, so each update and painting needs a fresh one.
  int x = Camera::instance().x, y = Camera::instance().y;
  int width = GameCanvas::instance().width, height = GameCanvas::instance().height;

  bool contains(int px, int py) const { return px >= x && px <= x + width && py >= y && py <= y + height; }
};

// Beside the map its outermost columns go on.
bool isGround(int x, int y) {
  constexpr int column = TileMap::TILE_SIZE;
  const TileMap& map = TileMap::instance();
  // With tiles of 24 pixels and a map 480 wide, x is held between 24 and 432. The inner maximum
  // keeps the bounds in order on a very narrow map, as clamp requires.
  return map.tileTypeAtPixelHas(std::clamp(x, column, std::max(column, map.pixelWidth - 2 * column)), y,
                                Standable);
}

// Pictures that all weather of a client shares, each loaded when it is first needed.
struct Pictures {
  std::map<std::string, ImagePtr> loaded;
};

ImagePtr picture(const std::string& name) {
  const auto [entry, isNew] = perClient<Pictures>().loaded.try_emplace(name);
  // The name is entered before the picture loads, so a load that gives null isn't tried again.
  if (isNew) entry->second = Image::load("/bg/" + name + ".png");
  return entry->second;
}

class RainWeather : public Weather {
 public:
  explicit RainWeather(bool splashes) : splashes_(splashes) {
    const View view;
    // The number of drops follows the width of the view: 900 pixels give about 300 to 450.
    drops_.resize(between(view.width / 3, view.width / 2));
    for (Drop& drop : drops_) {
      // Drops move left as fast as they fall, so they are spread far beyond the right edge to fill
      // that side too.
      drop.x = view.x + between(-10, view.width + 300);
      drop.y = view.y + between(-10, view.height + 100);
      drop.isFront = between(1, 3) == 2;
    }
  }

  void update() override {
    const View view;
    const int groundOffset = Canvas::shared().spriteOffsetY, mapEnd = TileMap::instance().pixelHeight;
    for (size_t i = 0; i < drops_.size(); i++) {
      Drop& drop = drops_[i];
      // Two of three drops can splash on the ground; every third falls past it and starts again
      // below the view.
      const bool lands = i % 3 != 0;
      if ((splashes_ && drop.y > mapEnd) || (!lands && drop.y > view.y + view.height)) {
        respawn(drop, view);
      } else if (lands && splashes_ && isGround(drop.x, drop.y - groundOffset)) {
        drop.isSplash = true;
      }
      if (!drop.isSplash) {
        drop.x -= 12;
        // A splash changes every third tick, from frame 0 to 1, and then the drop starts again
        // from above. A new drop holds frame 1, so its first splash is the shorter one.
        drop.y += 12;
      } else if (++drop.ticks % 3 == 0 && ++drop.frame > 1) {
        drop.frame = 0;
        drop.isSplash = false;
        respawn(drop, view);
      }
    }
  }

  void paintBack(Canvas& g) const override {
    const View view;
    for (const Drop& drop : drops_) {
      // Only rain that splashes has drops in the back layer.
      if (splashes_ && !drop.isFront && view.contains(drop.x, drop.y)) g.drawImage(farDrop_, drop.x, drop.y);
    }
  }

  void paintFront(Canvas& g) const override {
    constexpr int splashWidth = 13, splashHeight = 10;
    const View view;
    for (const Drop& drop : drops_) {
      if (!drop.isFront || !view.contains(drop.x, drop.y)) continue;
      if (drop.isSplash) {
        // Drawn upward from the drop's y, so the splash stands on the spot it hit.
        g.drawRegion(splash_, 0, drop.frame * splashHeight, splashWidth, splashHeight, 0, drop.x,
                     drop.y - splashHeight, 0);
      } else {
        g.drawImage(drop_, drop.x, drop.y);
      }
    }
  }

 private:
  struct Drop {
    int x = 0, y = 0;
    int frame = 1, ticks = 0;
    bool isFront = false, isSplash = false;
  };
  static void respawn(Drop& drop, const View& view) {
    drop.x = view.x + between(-10, view.width + 300);
    // Starts at or above the top edge, at varied heights, so that drops don't come back in rows.
    drop.y = view.y + between(-100, 0);
  }

  const bool splashes_;
  std::vector<Drop> drops_;
  const ImagePtr splash_ = picture("mua"), drop_ = picture("mua1"), farDrop_ = picture("mua2");
};

// Leaves, snow, or a small picture that comes down.
class FallingWeather : public Weather {
 public:
  // A flake that doesn't turn keeps the frame it begins with.
  FallingWeather(ImagePtr image, int count, int frames, int ticksPerFrame = 0)
      : image_(std::move(image)), frames_(frames), ticksPerFrame_(ticksPerFrame) {
    // The number of frames must be at least 1, as it divides both the picture's height and the
    // frame count.
    const Camera::Span span = Camera::instance().span();
    flakes_.resize(count);
    for (Flake& flake : flakes_) {
      flake.x = between(span.left - 30, span.right + 30);
      flake.y = between(0, TileMap::instance().pixelHeight);
      const bool turns = ticksPerFrame > 0;
      flake.frame = turns ? 0 : between(0, frames);
      // Turning flakes drift to either side, the others only to the right. The fall is at least 1
      // a step for both, so every flake gets down.
      flake.dx = turns ? between(-3, 3) : between(1, 3);
      flake.dy = turns ? between(1, 4) : between(1, 3);
    }
  }

  void update() override {
    const auto& map = TileMap::instance();
    // With tile set 15 the ground is looked for 10 pixels below the flake, which therefore comes
    // to rest that much higher.
    const int sink = map.tileSetId == 15 ? 10 : 0;
    for (size_t i = 0; i < flakes_.size(); i++) {
      Flake& flake = flakes_[i];
      const bool lands = i % 3 != 0;  // the others fall in front of everything
      if (flake.y > map.pixelHeight) {
        respawn(flake);
      } else if (lands && !flake.hasLanded && isGround(flake.x, flake.y + sink)) {
        // Remembered, so the ground isn't asked again while the flake lies there.
        flake.hasLanded = true;
      }
      if (flake.hasLanded) {
        rest(flake);
      } else {
        fall(flake);
      }
    }
  }

  void paintBack(Canvas& g) const override { paint(g, false); }
  void paintFront(Canvas& g) const override { paint(g, true); }

 protected:
  // Asked at each painting, so a subclass can supply its picture late and pass null to the
  // constructor.
  virtual ImagePtr image() const { return image_; }

 private:
  struct Flake {
    int x = 0, y = 0, dx = 0, dy = 0;
    int frame = 0, ticks = 0;
    bool hasLanded = false;
  };

  static void respawn(Flake& flake) {
    const Camera::Span span = Camera::instance().span();
    flake.x = between(span.left - 30, span.right + 70);
    flake.y = between(-50, 0);
  }

  static void rest(Flake& flake) {
    // Lies for about 100 updates. The ticks also time the turning, so a rest may begin with a few
    // already counted, and they are cleared before the next fall.
    if (++flake.ticks < 100) return;
    flake.ticks = 0;
    flake.hasLanded = false;
    respawn(flake);
  }

  void fall(Flake& flake) const {
    constexpr int draught = 79, push = 10;
    for (const auto& craft : Transport::shared().transports) {
      if (!craft->moving || std::abs(craft->x - flake.x) > draught || std::abs(craft->y - flake.y) > draught)
        continue;
      // Every moving craft within 79 pixels on both axes pushes the flake 10 pixels away from
      // itself: with a craft at 500, a flake at 480 goes to 470. The flake's own drift is added
      // afterwards.
      flake.x += flake.x < craft->x ? -push : push;
    }
    flake.x += flake.dx;
    flake.y += flake.dy;
    // A flake that doesn't turn stops here and keeps its frame.
    if (ticksPerFrame_ == 0 || ++flake.ticks < ticksPerFrame_) return;
    flake.ticks = 0;
    flake.frame = (flake.frame + 1) % frames_;
  }

  void paint(Canvas& g, bool front) const {
    const ImagePtr flakeImage = image();
    const View view;
    // The frames lie one below the other, so the height is divided among them.
    const int width = Image::getWidth(flakeImage), height = Image::getHeight(flakeImage) / frames_;
    for (size_t i = 0; i < flakes_.size(); i++) {
      const Flake& flake = flakes_[i];
      // The same rule of thirds as in update: flakes that can land are painted behind, those that
      // fall through in front. The two must change together.
      if ((i % 3 == 0) != front || !view.contains(flake.x, flake.y)) continue;
      g.drawRegion(flakeImage, 0, flake.frame * height, width, height, 0, flake.x, flake.y, 0);
    }
  }

  const ImagePtr image_;
  const int frames_, ticksPerFrame_;
  std::vector<Flake> flakes_;
};

class FallingSmallImage : public FallingWeather {
 public:
  FallingSmallImage() : FallingWeather(nullptr, between(15, 25), 2) {}

 protected:
  ImagePtr image() const override { return SmallImageTable::single(11120); }
};

class StarWeather : public Weather {
 public:
  StarWeather() {
    stars_.resize(between(5, 10));
    for (size_t i = 0; i < stars_.size(); i++) {
      // Different starting phases keep the stars from twinkling together: the first six begin at
      // 0, 3, 0, 1, 0 and 3.
      const int phase = i % 2 == 0 ? 0 : i % 3 == 0 ? 1 : 3;
      stars_[i] = {between(0, GameCanvas::instance().width), between(0, 50), between(0, 10), phase};
    }
  }

  void update() override {
    for (Star& star : stars_) {
      // Each phase lasts 11 updates, so a full round of six takes 66.
      if (++star.ticks <= 10) continue;
      star.ticks = 0;
      star.phase = (star.phase + 1) % static_cast<int>(TWINKLE.size());
    }
  }

  void paintSky(Canvas& g) const override {
    constexpr int size = 16;
    for (const Star& star : stars_) {
      g.drawRegion(image_, 0, TWINKLE[star.phase] * size, size, size, 0, star.x, star.y, 0);
    }
  }

 private:
  struct Star {
    int x, y, ticks, phase;
  };
  // The frame for each phase: up to 2 and back, then a pause, as the two zeros at the end join the
  // one at the start.
  static constexpr std::array<int, 6> TWINKLE{0, 1, 2, 1, 0, 0};
  std::vector<Star> stars_;
  const ImagePtr image_ = picture("sao");
};

// Crosses the map now and then.
class ShipWeather : public Weather {
 public:
  ShipWeather() { reset(); }

  void update() override {
    if (++ticks_ % 3 == 0) flame_ = 1 - flame_;
    // The period is drawn once for each ship. If the moment comes during a flight, it changes
    // nothing.
    if (everyNth(period_)) isFlying_ = true;
    if (!isFlying_) return;
    x_ += toRight_ ? speed_ : -speed_;
    // A ship starts exactly on one of these bounds and moves inward before the test, so it isn't
    // reset on its first step. The bounds follow the camera, so a flight also ends when the camera
    // leaves the ship behind.
    if (x_ < begin() || x_ > end()) reset();
  }

  void paintShip(Canvas& g) const override {
    constexpr int flameWidth = 20, flameHeight = 8, behind = 25;
    // The picture faces right and is mirrored for the way left; the flame changes sides with it,
    // 25 pixels behind the centre.
    const int transform = toRight_ ? 0 : 2;
    g.drawRegion(image_, 0, 0, Image::getWidth(image_), Image::getHeight(image_), transform, x_, y_,
                 Anchor::CENTER);
    g.drawRegion(fire_, 0, flame_ * flameHeight, flameWidth, flameHeight, transform,
                 x_ + (toRight_ ? -behind : behind), y_ + 5, Anchor::CENTER);
  }

 private:
  static constexpr int OUTSIDE = 70;
  static int begin() { return Camera::instance().span().left - OUTSIDE; }
  static int end() { return Camera::instance().span().right + OUTSIDE; }

  void reset() {
    const View view;
    isFlying_ = false;
    toRight_ = between(1, 3) == 1;
    speed_ = between(3, 5);
    x_ = toRight_ ? begin() : end();
    // Keeps the ship's centre out of the lowest 100 pixels of the view.
    y_ = between(view.y, view.y + view.height - 100);
  }

  const int period_ = between(100, 300);
  const ImagePtr image_ = picture("ship"), fire_ = picture("fire1");
  int x_ = 0, y_ = 0, speed_ = 0;
  int ticks_ = 0, flame_ = 0;
  bool toRight_ = false, isFlying_ = false;
};

class DotWeather : public Weather {
 public:
  DotWeather() {
    dots_.resize(20);
    for (Dot& dot : dots_) {
      dot = {between(0, GameCanvas::instance().width), between(10, 80), between(1, 3)};
    }
  }

  void update() override {
    for (Dot& dot : dots_) {
      // The size is also the speed, which makes the larger dots seem nearer.
      dot.x -= dot.size;
      if (dot.x >= -dot.size) continue;
      // The new size comes first, because it also sets how far outside the right edge the dot
      // begins. Its height stays.
      dot.size = between(1, 3);
      dot.x = GameCanvas::instance().width + dot.size;
    }
  }

  void paintSky(Canvas& g) const override {
    for (const Dot& dot : dots_) g.drawImage(dot.size == 1 ? small_ : large_, dot.x, dot.y, Anchor::CENTER);
  }

 private:
  struct Dot {
    int x, y, size;  // larger ones are nearer and faster
  };
  std::vector<Dot> dots_;
  const ImagePtr small_ = picture("cham-tron1"), large_ = picture("cham-tron2");
};

class ShimmerWeather : public Weather {
 public:
  // Both pictures are tinted once here, so another colour needs a new shimmer.
  ShimmerWeather(int rgb, int y) : y_(y), far_(tinted("water2", rgb)), near_(tinted("water1", rgb)) {
    const View view;
    for (int i = 0; i < COUNT; i++) {
      // The first half of the gleams is far: higher up, at speed 1 instead of 3, and painted first
      // so that the near ones lie over them.
      const bool isFar = i < COUNT / 2;
      gleams_[i] = {view.x + between(0, view.width), isFar ? between(0, 20) : between(20, 60), isFar ? 1 : 3};
    }
  }

  void update() override {
    const View view;
    for (Gleam& gleam : gleams_) {
      gleam.x -= gleam.speed;
      // A gleam that has left the view on the left comes back just beyond its right edge, at the
      // same height and speed.
      if (gleam.x < view.x - gleam.speed) gleam.x = view.x + view.width + gleam.speed;
    }
  }

  void paintWater(Canvas& g) const override {
    // Read at each painting, so a change of the extra picture shows at once; 0 means there is
    // none.
    const int extraId = BgEffect::shared().extraImageId;
    const ImagePtr extra = extraId == 0 ? nullptr : SmallImageTable::single(extraId);
    for (int i = 0; i < COUNT; i++) {
      const bool isFar = i < COUNT / 2;
      const int x = gleams_[i].x, y = y_ + gleams_[i].offset;
      g.drawImage(isFar ? far_ : near_, x, y);
      if (isFar) g.drawImage(extra, x, y);
    }
  }

 private:
  static constexpr int COUNT = 30;
  struct Gleam {
    int x, offset, speed;
  };
  static ImagePtr tinted(const std::string& name, int rgb) {
    return Canvas::blend(Image::loadX4("/mainImage/myTexture2d" + name + ".png"), 1, rgb);
  }

  const int y_;
  std::array<Gleam, COUNT> gleams_{};
  const ImagePtr far_, near_;
};

}  // namespace

// Gives null for a kind that has no weather here, so the caller has to check.
std::unique_ptr<Weather> Weather::make(int kind) {
  const auto leaves = [](const char* name, int ticksPerFrame) {
    // Each picture of leaves must hold four frames, one below the other.
    return std::make_unique<FallingWeather>(picture(name), between(15, 25), 4, ticksPerFrame);
  };
  switch (kind) {
    // clang-format off
    case BgEffect::Rain: return std::make_unique<RainWeather>(true);
    case BgEffect::DryRain: return std::make_unique<RainWeather>(false);
    case BgEffect::Leaves: return leaves("lacay", 3);
    case BgEffect::Leaves2: return leaves("lacay2", 5);
    case BgEffect::Leaves3: return leaves("lacay3", 3);
    case BgEffect::Leaves4: return leaves("lacay4", 3);
    case BgEffect::Leaves5: return leaves("lacay5", 3);
    // Without ticks for a frame the snow doesn't turn; each flake keeps one of the two frames.
    case BgEffect::Snow: return std::make_unique<FallingWeather>(picture("tuyet"), 100, 2);
    case BgEffect::FallingImage: return std::make_unique<FallingSmallImage>();
    case BgEffect::Stars: return std::make_unique<StarWeather>();
    case BgEffect::Ship: return std::make_unique<ShipWeather>();
    case BgEffect::Dots: return std::make_unique<DotWeather>();
    default: return nullptr;
      // clang-format on
  }
}

// Stands apart from make because the shimmer needs a colour and the height of the water.
std::unique_ptr<Weather> Weather::makeWaterShimmer(int rgb, int y) {
  return std::make_unique<ShimmerWeather>(rgb, y);
}
