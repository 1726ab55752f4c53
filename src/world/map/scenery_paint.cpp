/*
 * Paints the loaded background from the farthest layer to the nearest. paintBackground chooses
 * between one flat colour, the single picture of low graphics and the programme of the type; if
 * the programme fails, a cover picture takes its place. A programme is mainly a list of bands, and
 * paintLayer turns a band into a row of repeated pictures, the colours around it and the things
 * that stand on it. Layers rise by a fraction of the camera's y, and fillBand lets the upper edge
 * of a colour rise along. Some programmes move the canvas origin and have to set it back at their
 * end.
 */
#include <algorithm>
#include <cmath>

#include "base/guarded.h"
#include "graphics/anchor.h"
#include "graphics/canvas.h"
#include "net/map_id.h"
#include "ui/game_canvas.h"
#include "world/camera.h"
#include "world/effects/bg_effect.h"
#include "world/effects/effect_list.h"
#include "world/effects/fireworks.h"
#include "world/effects/screen_effects.h"
#include "world/map/scenery.h"
#include "world/map/tile_map.h"

namespace {

constexpr int BLACK = 0x000000;

// Undoes whatever translation is in force, so nobody has to know how far the origin was moved.
void originBack(Canvas& g) { g.translate(-g.getTranslateX(), -g.getTranslateY()); }

// The nearer scenery stays still once the camera is deeper than a screen.
int risenBy(int shift) { return std::min(Camera::instance().y, GameCanvas::instance().height) >> shift; }

bool isDark() { return ScreenEffects::instance().isDark(); }
bool isFeast() { return ScreenEffects::instance().isFeast; }

int darkSkyColor() {
  // Darkness goes before a feast: black comes only when it is not dark.
  return isDark() ? Canvas::blendChannel(0.4f, 0, Scenery::instance().bgSkyColor) : BLACK;
}

// Maps that are caves or empty space; -1 for all others.
int flatColorOfMap() {
  const TileMap& map = TileMap::instance();
  // Asked first, so this map stays grey even when mirrorDecor is set.
  if (map.mapId == MapId::LOST_HARBOUR) return 0x676767;
  constexpr int caves[] = {MapId::LEANING_TOWER_2, MapId::LEANING_TOWER_3, MapId::LEANING_TOWER_4,
                           MapId::ENGINE_ROOM, MapId::TREASURE_CAVE};
  return map.mirrorDecor || std::ranges::count(caves, map.mapId) ? BLACK : -1;
}

}  // namespace

void Scenery::paintBackground(Canvas& g, Behind what) {
  behind_ = what;
  // Layers without a picture are skipped and fillBase paints nothing after a failed load, so black
  // has to lie beneath.
  if (!bgLoadOk) fillAll(g, BLACK);
  originBack(g);
  if (!bgReady) {
    if (bgLoadOk) paintSimple(g);
    return;
  }
  // Only the open map gets a flat colour; behind the login and under another screen the scenery is
  // painted on such maps too.
  const int flatColor = what == Behind::map ? flatColorOfMap() : -1;
  if (flatColor != -1) {
    fillAll(g, flatColor);
    return;
  }
  // paintLayers catches the failure of a single layer itself, so what arrives here comes from the
  // other steps of a programme. The origin may still be moved then, hence the reset before the
  // cover.
  if (guarded("Scenery::paintBackground", [&] { paintProgramme(g); })) return;
  originBack(g);
  fillAll(g, BLACK);
  paintCover(g);
}

void Scenery::paintCover(Canvas& g) {
  // The optional is filled even if no picture was found, so the file is asked for once and not at
  // each painting.
  if (!cover_) {
    const int number = Client::current().isSecond() ? 1 : 0;
    cover_ = Image::loadRes("/logo/bg-" + std::to_string(number));
  }
  const ImagePtr& picture = *cover_;
  // Both are divisors below.
  if (Image::getWidth(picture) == 0 || Image::getHeight(picture) == 0) return;
  // As large as the screen needs it; what is left over lies beyond the edges.
  const GameCanvas& canvas = GameCanvas::instance();
  const double byWidth = static_cast<double>(canvas.width) / picture->width;
  const double byHeight = static_cast<double>(canvas.height) / picture->height;
  // The larger factor fills the screen both ways. A picture of 160 x 80 on 320 x 240 has the
  // factors 2 and 3, becomes 480 x 240 and starts at x = -80. Rounding up keeps a gap of one pixel
  // from showing at the edge.
  const double scale = std::max(byWidth, byHeight);
  const int width = static_cast<int>(std::ceil(picture->width * scale));
  const int height = static_cast<int>(std::ceil(picture->height * scale));
  g.drawImageStretched(picture, (canvas.width - width) / 2, (canvas.height - height) / 2, width, height);
}

void Scenery::paintSimple(Canvas& g) const {
  const GameCanvas& canvas = GameCanvas::instance();
  const Camera& camera = Camera::instance();
  fillAll(g, 0x235653);
  const int width = Image::getWidth(simpleImage_);
  const int y = (camera.y >> 3) + canvas.height / 2 - 50;
  if (width > 0) {
    // With the camera at x = 1000 and a width of 64 this is -(250 % 64) = -58, and the next
    // pictures follow at 6, 70 and so on. A camera at -40 gives +10, which the next line turns
    // into -54.
    int x = -((camera.x >> 2) % width);
    if (x > 0) x -= width;  // left of a map that is narrower than the picture
    for (; x < camera.width; x += width) g.drawImage(simpleImage_, x, y);
  }
  g.setColor(0x4D9677);
  g.fillRect(0, y + Image::getHeight(simpleImage_), camera.width, canvas.height);
}

// From the farthest layer to the nearest; each type has its own order and colours.
void Scenery::paintProgramme(Canvas& g) const {
  // A band names its layer, the shift for its rise, and the colours above and below. Nearer layers
  // mostly have smaller shifts, so they rise faster than those behind them.
  switch (bgType) {
    case WINDY_HILLS:
      return paintLayers(g, {{4, 6, top(4), bottom(4)},
                             {3, 4, NONE, bottom(3)},
                             {2, 3, NONE, bottom(2)},
                             {1, 2, NONE, bottom(1)}});
    case LIGHTHOUSE_COAST: {
      const int cameraY = Camera::instance().y;
      paintLayers(g, {{4, 6}, {3, 3}});
      fillBand(g, top(3), -(cameraY >> 5), layer(3).y, 5);
      fillBand(g, bottom(3), layer(3).y + layer(3).height - (cameraY >> 3), 70, 3);
      return paintLayers(g, {{2, 2}, {1, 1, NONE, bottom(1)}});
    }
    case SEA_MEADOWS:
    case LAVA_BAY:
      // Below layer 4 comes the top colour of layer 3, so the band passes into the layer in front
      // of it.
      return paintLayers(g, {{5, 10, top(5), bottom(5)},
                             {4, 8, NONE, top(3)},
                             {3, 5, NONE, bottom(3)},
                             {2, 2, NONE, bottom(2)},
                             {1, 1, NONE, bottom(1)}});
    case GOLDEN_WOODS:
      // Moves the origin, and with a shift of 0 layers 2 and 1 then go up and down exactly with
      // the map. The origin has to be set back afterwards.
      paintLowSky(g, 325, 3, 3, isDark() || isFeast());
      paintLayers(g, {{3, 2, NONE, bottom(3)}, {2, 0}, {1, 0, NONE, bottom(1)}});
      return originBack(g);
    case STORM_MARSH:
      return paintLayers(
          g, {{4, 7, top(4)}, {3, 3, NONE, bottom(3)}, {2, 2, top(2), bottom(2)}, {1, 1, NONE, bottom(1)}});
    case BLUE_LAGOON:
      paintLayers(g, {{4, 15, top(4)}});
      paintSky(g);
      // The same picture once more, 100 to the right and 10 lower.
      paintMovedSky(g, 100, 10, false);
      paintSky2(g);
      paintLayers(g, {{3, 10}, {2, 6}, {1, 4}});
      // Layer 1 is painted three times, each one lower and over the last. The translations add up,
      // so the third stands 27 + 20 = 47 below its usual place, and it alone brings the colour
      // below.
      g.translate(0, 27);
      paintLayers(g, {{1, 2}});
      g.translate(0, 20);
      paintLayers(g, {{1, 2, NONE, bottom(1)}});
      return originBack(g);
    case TWO_SUN_GROTTO:
      paintLayers(g, {{5, 10, top(5), bottom(5)}});
      paintSky(g);
      paintSky2(g);
      paintMovedSky(g, 60, 40, true);
      paintLayers(g, {{4, 7, NONE, bottom(4)}});
      // Painted between two layers, so layers 3 to 1 cover these effects.
      BgEffect::paintAllSky(g);
      return paintLayers(g, {{3, 4}, {2, 3, NONE, bottom(2)}, {1, 2, NONE, bottom(1)}});
    case LILY_MARSH:
      return paintLayers(g, {{4, 6, top(4), bottom(4)}, {3, 5}, {2, 4}, {1, 3, NONE, bottom(1)}});
    case GEAR_PLAIN: {
      paintLayers(g, {{4, 8, top(4), bottom(4)}});
      paintSky(g);
      paintSky2(g);
      paintLayers(g, {{3, 4, NONE, bottom(3)}, {2, 2, NONE, bottom(2)}});
      const int map = TileMap::instance().mapId;
      const bool isOpenInFront =
          map == MapId::LEAF_ARENA || map == MapId::GREAT_ARENA || (map >= 92 && map <= 96);
      // On these maps the nearest layer is left out, but the login screens show it whatever the
      // map is.
      if (!isOpenInFront || behind_ == Behind::login) {
        paintLayers(g, {{1, 1, NONE, bottom(1)}});
      }
      return;
    }
    case RAIN_WORKS:
      paintLayers(g, {{4, 8, top(4), bottom(4)}});
      paintSky(g);
      paintSky2(g);
      paintMovedSky(g, -80, 20, true);
      BgEffect::paintAllSky(g);
      return paintLayers(g, {{3, 5}, {2, 3}, {1, 2, NONE, bottom(1)}});
    case ROSE_DESERT:
      paintLowSky(g, 380, 2, 2, isDark());
      paintLayers(g, {{2, 2, NONE, bottom(2)}});
      paintSky(g);
      paintSky2(g);
      paintLayers(g, {{1, 0, NONE, bottom(1)}});
      return originBack(g);
    case LANTERN_CANYON:
      paintLayers(g, {{3, 6, top(3), bottom(3)}});
      paintSky(g);
      return paintLayers(g, {{2, 3, NONE, bottom(2)}, {1, 2, NONE, bottom(1)}});
    case ABOVE_CLOUDS: {
      constexpr int haze = 0xDBFFFF;
      fillBase(g, 0x8BCAFF);
      return paintLayers(g, {{3, 4, NONE, haze}, {2, 3, NONE, haze}, {1, 2, NONE, haze}});
    }
    case SNOW_FIELDS:
      fillBase(g, 0xE8F8F8);
      // Layer 2 is not in the list: its picture stands on layer 1, where paintExtras draws it.
      return paintLayers(g, {{1, 5, NONE, 0xE8F8F8}});
    case TOWER_CAVE:
      fillBase(g, 0x282848);
      return paintLayers(g, {{2, 3, NONE, bottom(2)}, {1, 2, NONE, bottom(1)}});
    case FORTRESS_NIGHT:
      paintLayers(g, {{4, 6, top(4), bottom(4)}});
      // These do not scroll; layers 3 to 1 come after and may cover their feet.
      for (const SkyPicture& extra : skyExtras_)
        g.drawImage(extra.image, extra.x, extra.y, Anchor::BOTTOM_CENTER);
      return paintLayers(g, {{3, 4, NONE, bottom(3)}, {2, 3, NONE, bottom(2)}, {1, 2, NONE, bottom(1)}});
    default:
      // Laid down first, because the band that layer 4 brings along ends 80 pixels below the top
      // of layer 3.
      fillBand(g, bottom(4), layer(4).y + layer(4).height, layer(3).y + layer(3).height, 6);
      paintLayers(g, {{4, 6, top(4), bottom(4)}});
      paintSky(g);
      paintLayers(g, {{3, 4, NONE, bottom(3)}, {2, 3, NONE, bottom(2)}, {1, 2, NONE, bottom(1)}});
  }
}

void Scenery::paintLayers(Canvas& g, std::initializer_list<Band> bands) const {
  for (const Band& band : bands) {
    // Guarded one by one, so a layer that fails does not keep the nearer ones from being painted.
    guarded("Scenery::paintLayer", [&] { paintLayer(g, band); });
  }
}

void Scenery::paintLayer(Canvas& g, const Band& band) const {
  // The farthest layer gives way altogether, with its bands, extras and effects.
  if (band.layer == layerCount_ && (isDark() || isFeast())) return paintDarkSky(g);
  const Layer& layer = layers_[band.layer - 1];
  if (!layer.image) return;

  const Camera& camera = Camera::instance();
  // The drift is added before the shift, so it is slowed down like the camera's x.
  const int scrolled = (camera.x + layer.drift) >> layer.shift;
  const int risen = risenBy(band.shift);
  const int y = layer.y - (band.shift == 0 ? 0 : risen);
  // A shift of 0 means that the layer does not scroll at all, as layer 3 of LANTERN_CANYON.
  // Otherwise the remainder finds the first copy that reaches into the screen, and the width is at
  // least 1 because there is a picture.
  int x = layer.shift == 0 ? 0 : -(scrolled % layer.width);
  if (x > 0) x -= layer.width;
  for (; x < camera.width; x += layer.width) {
    g.drawImage(layer.image, x, y);
  }
  paintBands(g, band);
  if (behind_ == Behind::map) paintExtras(g, layer, band.layer);
  // Effects are told the foot of the layer, and its number turned round: 0 for layer 1, -1 for
  // layer 2, down to -4 for layer 5.
  EffectList::instance().paintBackgroundLayer(g, -scrolled, layer.y + layer.height - risen, 1 - band.layer);
}

// While the sky is dark, its farthest layer gives way to one colour.
void Scenery::paintDarkSky(Canvas& g) const {
  fillAll(g, darkSkyColor());
  // The programmes of these three types do not paint the sky pictures themselves. Others, such as
  // BLUE_LAGOON, do so after the farthest layer and would paint them twice.
  if (bgType == SEA_MEADOWS || bgType == STORM_MARSH || bgType == LILY_MARSH) {
    paintSky(g);
    paintSky2(g);
  }
  if (isFeast() && !GameCanvas::instance().lowGraphic) Fireworks::instance().paint(g);
}

void Scenery::paintBands(Canvas& g, const Band& band) const {
  const Layer& self = layer(band.layer);
  const int ownBottom = self.y + self.height;
  const Layer* nearer = band.layer == 1 ? nullptr : &layer(band.layer - 1);
  if (band.above != NONE) {
    if (band.layer == layerCount_) {
      // fillBand takes the rise off again and adds it to the height. With a rise of 10 and the
      // layer at 100, it fills from -20 to 90, just where the risen picture begins.
      fillBand(g, band.above, -risenBy(band.shift), self.y, band.shift);
    } else {
      const int from = nearer ? nearer->y + nearer->height : 0;
      fillBand(g, band.above, from, self.y - from, band.shift);
    }
  }
  if (band.below == NONE) return;
  // Goes 80 pixels into the nearer layer, which is painted over it later. Below layer 1 it reaches
  // the screen's edge even if the origin has moved up: at -200 and a height of 240 the end is 440.
  const int end = nearer ? nearer->y + 80 : Camera::instance().height - std::min(g.getTranslateY(), 0);
  fillBand(g, band.below, ownBottom, end - ownBottom, band.shift);
}

// Single things that stand on a layer.
void Scenery::paintExtras(Canvas& g, const Layer& layer, int number) const {
  const TileMap& map = TileMap::instance();
  // The layer's own drift is left out; the types that have such things do not drift.
  const int scrolled = Camera::instance().x >> layer.shift;
  const int pillarHeight = Image::getHeight(pillarImage_);
  // The pillar is loaded for WINDY_HILLS alone, and its height divides below, so 0 must not pass.
  // Whole pieces are stacked: a map of 480 with a pillar of 100 gets four.
  if (number == 3 && map.mapId == 1 && pillarHeight > 0) {
    for (int i = 0; i < map.pixelHeight / pillarHeight; i++) {
      g.drawImage(pillarImage_, 300 - scrolled, i * pillarHeight - risenBy(3));
    }
  }
  if (number != 1) return;
  // Keeps to layer 1, 400 pixels along it and with its foot 30 below the top edge. The rise
  // matches the shift of 2 that the programme gives this layer.
  if (bgType == LANTERN_CANYON)
    g.drawImage(sky2_.image, 400 - scrolled, layer.y - risenBy(2) + 30, Anchor::BOTTOM_CENTER);
  if (bgType == SNOW_FIELDS) {
    const Layer& second = layers_[1];
    const int x = 200 - scrolled, y = layer.y - risenBy(3) + 30;
    g.drawImage(second.image, x, y);
    g.drawRegion(second.image, 0, 0, second.width, second.height, 2, x + second.width, y, Anchor::TOP_LEFT);
  }
}

void Scenery::paintSky(Canvas& g) const {
  g.drawImage(sky_.image, sky_.x, sky_.y);
  // Part of the sky, so layers painted afterwards stand in front of the flash.
  if (lightningOn) paintLightning(g);
}

void Scenery::paintSky2(Canvas& g) const { g.drawImage(sky2_.image, sky2_.x, sky2_.y); }

void Scenery::paintMovedSky(Canvas& g, int dx, int dy, bool second) const {
  g.translate(dx, dy);
  second ? paintSky2(g) : paintSky(g);
  g.translate(-dx, -dy);
}

void Scenery::paintLightning(Canvas& g) const {
  // White at the steps 2, 4, 6, 8 and 10, so one flash flickers five times.
  if (lightningStep_ > 0 && lightningStep_ % 2 == 0) fillAll(g, 0xFFFFFF);
}

// Types whose nearer layers hang at a fixed depth of the map: moves the origin there and fills the sky.
void Scenery::paintLowSky(Canvas& g, int horizon, int shift, int number, bool isDark) const {
  const Camera& camera = Camera::instance();
  // feetY is also in the place of layer 1 and cancels out: in GOLDEN_WOODS a layer 1 of height h
  // appears at 335 - h - camera.y, a fixed depth of the map.
  const int below = camera.y + camera.feetY() - horizon;
  const int risen = camera.y >> shift;
  g.translate(0, -below);
  const int color = isDark ? darkSkyColor() : top(number);
  // The camera's rise cancels out in the sum, so the colour ends 100 pixels below the top edge of
  // the layer, counted from the moved origin.
  fillBand(g, color, below - risen, layer(number).y - below + risen + 100, 2);
}

void Scenery::fillAll(Canvas& g, int color) const {
  const GameCanvas& canvas = GameCanvas::instance();
  g.setColor(color);
  // Starts at the current origin, so it covers the screen only while that is in the corner.
  g.fillRect(0, 0, canvas.width, canvas.height);
}

// After a failed load it is black behind the layers that are there.
void Scenery::fillBase(Canvas& g, int color) const {
  if (bgLoadOk) fillAll(g, color);
}

void Scenery::fillBand(Canvas& g, int color, int y, int h, int shift) const {
  const int risen = shift == 0 ? 0 : risenBy(shift);
  g.setColor(color);
  // The upper edge rises and the lower one stays: y = 150, h = 60 and a rise of 20 fill from 130
  // to 210. So no gap opens below a layer that moves up.
  g.fillRect(0, y - risen, Camera::instance().width, h + risen);
}
