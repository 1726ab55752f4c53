/*
 * Keeps the list of weather layers of a map and passes updates and the separate paint passes on to
 * them. Each layer pairs a kind, which the queries for rain, lightning and moving fog look at,
 * with a Weather object that does the work. Fog is different: its position and picture are shared
 * by all layers and it is painted here, as a row of tiles.
 */
#include "world/effects/bg_effect.h"

#include <algorithm>

#include "base/clock.h"
#include "base/guarded.h"
#include "graphics/canvas.h"
#include "ui/game_canvas.h"
#include "world/camera.h"
#include "world/effects/weather.h"
#include "world/map/scenery.h"
#include "world/map/tile_map.h"

namespace {
constexpr int FOG_WIDTH = 287;

bool hasFog() { return Clock::instance().clientType != 1 && !GameCanvas::instance().lowGraphic; }
}  // namespace

BgEffect::BgEffect(int kind) : BgEffect(kind, Weather::make(kind)) {}

BgEffect::BgEffect(int kind, std::unique_ptr<Weather> weather) : kind(kind), weather_(std::move(weather)) {
  Shared& sky = shared();
  sky.fogOn = true;
  // The picture is loaded once and shared by later layers.
  if (hasFog() && !sky.fogImage) sky.fogImage = Image::loadX4("/bg/fog0.png");
  if (kind == Lightning) Scenery::instance().lightningOn = true;
}

// Defined here because the header only declares Weather, and unique_ptr needs the complete type to
// delete it.
BgEffect::~BgEffect() = default;

void BgEffect::add(int kind) {
  if (!GameCanvas::instance().lowGraphic) shared().layers.push_back(std::make_shared<BgEffect>(kind));
}

void BgEffect::addWaterShimmer(int rgb, int y) {
  // Added in low graphics too, unlike the kinds that go through add().
  shared().layers.push_back(std::make_shared<BgEffect>(WaterShimmer, Weather::makeWaterShimmer(rgb, y)));
}

template <class Paint>
void BgEffect::forEach(Paint paint) {
  for (const auto& effect : shared().layers) {
    // Each layer has its own guard, and one without a Weather object is skipped although its kind
    // still counts in the queries.
    if (effect->weather_) guarded("weather", [&] { paint(*effect->weather_); });
  }
}

void BgEffect::updateAll() {
  Shared& sky = shared();
  forEach([](Weather& weather) { weather.update(); });
  const auto movesFog = [](const auto& effect) { return effect->kind == MovingFog; };
  // The decrement comes last, so it happens only when the other conditions hold, and once an
  // update however many fog layers there are. At -287 the tiles lie just as at 0, so the jump back
  // isn't seen.
  if (sky.fogOn && hasFog() && std::ranges::any_of(sky.layers, movesFog) && --sky.fogX < -FOG_WIDTH)
    sky.fogX = 0;
}

bool BgEffect::hasRain() {
  return std::ranges::any_of(shared().layers,
                             [](const auto& e) { return e->kind == Rain || e->kind == DryRain; });
}

bool BgEffect::hasLightning() {
  return std::ranges::any_of(shared().layers, [](const auto& e) { return e->kind == Lightning; });
}

void BgEffect::resetWaterLine() { TileMap::instance().waterLineY = 0; }

void BgEffect::paintAllSky(Canvas& g) {
  const int x = g.getTranslateX(), y = g.getTranslateY();
  // Undoes the current translation for the sky. The second call is relative as well, so the
  // painters must leave the translation as they found it.
  g.translate(-x, -y);
  forEach([&](const Weather& weather) { weather.paintSky(g); });
  g.translate(x, y);
}

void BgEffect::paintAllShips(Canvas& g) {
  forEach([&](const Weather& weather) { weather.paintShip(g); });
}

void BgEffect::paintAllWaterShimmer(Canvas& g) {
  forEach([&](const Weather& weather) { weather.paintWater(g); });
}

void BgEffect::paintAllBack(Canvas& g) {
  forEach([&](const Weather& weather) { weather.paintBack(g); });
}

void BgEffect::paintAllFront(Canvas& g) {
  forEach([&](const Weather& weather) { weather.paintFront(g); });
}

void BgEffect::paintFog(Canvas& g) {
  const Shared& sky = shared();
  if (!sky.fogOn || !sky.fogImage || !hasFog()) return;
  const int left = Camera::instance().x, right = left + Camera::instance().width;
  // Skips whole tiles left of the camera. With fogX -100 and left 500, 600 / 287 gives 2 tiles and
  // x = 474. Division rounds towards zero, so a negative distance can leave x right of the edge,
  // which the next line corrects.
  int x = sky.fogX + (left - sky.fogX) / FOG_WIDTH * FOG_WIDTH;
  if (x > left) x -= FOG_WIDTH;  // beside a narrow map
  for (; x < right; x += FOG_WIDTH) g.drawImage(sky.fogImage, x, sky.fogY);
}
