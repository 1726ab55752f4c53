/*
 * Checks map backgrounds by painting them into a picture and looking at the raw bytes, where black
 * pixels count as holes and whole pictures are compared for equality. A test loads a type, paints,
 * changes one thing and paints again. Scenery, camera, tile map and effects are shared objects, so
 * what one step sets stays in force for the next.
 */
#include "world/map/scenery.h"

#include <gtest/gtest.h>

#include "base/guarded.h"
#include "base/record_store.h"
#include "graphics/canvas.h"
#include "play/world_screen.h"
#include "support/client_test.h"
#include "ui/screen.h"
#include "world/camera.h"
#include "world/effects/screen_effects.h"
#include "world/map/tile_map.h"

namespace {

struct SceneryScreen : Screen {
  void paint(Canvas& g) override { Scenery::instance().paintBackground(g); }
};

class SceneryTest : public ClientTest {
 protected:
  SceneryTest() {
    Camera::instance().enterMap(-1, -1);
    WorldScreen::shared().buttons.place();
    canvas.currentScreen = &screen;
  }
  // The screen is a member of this fixture, so the canvas has to let go of it before it is
  // destroyed.
  ~SceneryTest() override { canvas.currentScreen = nullptr; }

  static Bytes painted(Scenery::Behind what = Scenery::Behind::login) {
    return engine::takePicture([what] {
             Canvas g;
             Scenery::instance().paintBackground(g, what);
           })
        ->pixels();
  }
  // Pixels of the picture that nothing covers.
  static int countHoles() {
    const Bytes pixels = painted();
    int holes = 0;
    // A pixel takes four bytes, and only the first three are added up. The fourth would hide a
    // hole, as it can be 0xFF in a black pixel.
    for (size_t at = 0; at < pixels.size(); at += 4)
      holes += pixels[at] + pixels[at + 1] + pixels[at + 2] == 0;
    return holes;
  }

  void load(int type, int variant = 0) {
    // The variant goes in first, because loadBackground is told only the type and the variant
    // counts for the same load.
    TileMap::instance().bgVariant = variant;
    Scenery::instance().loadBackground(type);
  }

  SceneryScreen screen;
};

TEST_F(SceneryTest, EveryTypeIsPaintedWhereverTheCameraIs) {
  Camera& camera = Camera::instance();
  for (int type = 0; type <= 20; type++) {
    load(type);
    EXPECT_TRUE(Scenery::instance().bgReady) << "type " << type;
    for (const int place : {0, 500, 1500}) {
      camera.x = camera.y = place;
      steps(1);
      EXPECT_EQ(countHoles(), 0) << "type " << type << " at " << place;
    }
  }
}

TEST_F(SceneryTest, EachMapHasItsOwnHeightAndSky) {
  const auto pictureOf = [&](int map) {
    TileMap::instance().mapId = map;
    load(8);
    return painted();
  };
  const Bytes low = pictureOf(50), high = pictureOf(103);
  EXPECT_FALSE(low == high);
  // Going back to the first map must give the same bytes again. This shows that the difference
  // came from the map and not from the order of loading.
  EXPECT_TRUE(pictureOf(50) == low);
}

TEST_F(SceneryTest, TheSkyIsDarkOverASummonedCreature) {
  for (const int type : {0, 3}) {
    load(type);
    const Bytes usual = painted();
    ScreenEffects::instance().summon.isDark = true;
    EXPECT_FALSE(painted() == usual) << type;
    ScreenEffects::instance().summon.isDark = false;
    // The flag must work at painting time in both directions, as nothing is loaded between the
    // pictures.
    EXPECT_TRUE(painted() == usual) << type;
  }
}

TEST_F(SceneryTest, LowGraphicsHaveABackgroundToo) {
  canvas.lowGraphic = true;
  Scenery::instance().bgReady = false;
  load(2);
  EXPECT_EQ(countHoles(), 0);
}

TEST_F(SceneryTest, SomeMapsHaveOneColourBehindThem) {
  constexpr int grey = 0x67, opaque = 0xFF;
  TileMap::instance().mapId = 138;
  load(2);
  // Runs over single bytes, so colour and opacity are checked together: each must be 0x67 or 0xFF.
  for (const int value : painted(Scenery::Behind::map))
    ASSERT_TRUE(value == grey || value == opaque) << value;
}

TEST_F(SceneryTest, AVariantHasLayersOfItsOwn) {
  load(8);
  const Bytes usual = painted();
  load(8, 1);
  EXPECT_FALSE(painted() == usual);
}

TEST_F(SceneryTest, IsLoadedAgainOnlyForANewTypeOrVariant) {
  load(2);
  Scenery::instance().lightningOn = true;  // would not outlive a load
  load(2);
  // Neither the repeated type nor -1 replaces the background, so the flag set by hand survives and
  // the type stays 2. The same type with another variant is a real load and resets the flag.
  load(-1);
  EXPECT_TRUE(Scenery::instance().lightningOn);
  EXPECT_EQ(Scenery::instance().bgType, 2);
  load(2, 1);
  EXPECT_FALSE(Scenery::instance().lightningOn);
}

TEST_F(SceneryTest, LightningAndWaterBelongToTheirBackground) {
  // Fetches the picture from the tile map at each call, since a load may put another one there.
  const auto water = [] { return TileMap::instance().waterSurfaceImage->texture->pixels(); };
  load(0);
  const Bytes usual = water();
  load(4);
  EXPECT_TRUE(Scenery::instance().lightningOn);
  load(19);
  EXPECT_FALSE(Scenery::instance().lightningOn);
  EXPECT_NE(water(), usual);
  load(0);
  EXPECT_EQ(water(), usual);
}

TEST_F(SceneryTest, LightningFillsTheSky) {
  Scenery& scenery = Scenery::instance();
  load(5);
  scenery.lightningOn = true;
  // One byte of the first pixel, in the corner of the sky, is enough to tell the flash from the
  // usual colour.
  const auto isWhite = [] { return painted()[0] == 0xFF; };
  EXPECT_FALSE(isWhite());
  canvas.gameTick = 200;  // now and then
  // Two updates run, at ticks 200 and 201, before the picture is taken.
  for (int i = 0; i < 2; i++, canvas.gameTick++) scenery.updateBackground();
  EXPECT_TRUE(isWhite());
}

TEST_F(SceneryTest, WhatCannotBeLoadedStaysBlack) {
  // Three loads that must fail: a variant that does not exist, a negative type, and a type beyond
  // the 20 painted above.
  for (const auto& [type, variant] : {std::pair{13, 100}, {-2, 0}, {99, 0}}) {
    load(type, variant);
    EXPECT_FALSE(Scenery::instance().bgLoadOk) << "type " << type;
    steps(1);
  }
  load(2);
  EXPECT_TRUE(Scenery::instance().bgLoadOk);
  // The failures were provoked on purpose, so the errors caught on the way are cleared.
  CaughtErrors::instance().byPlace.clear();
}

TEST_F(SceneryTest, AnUndecodablePictureIsAMissingOne) {
  // Ten equal bytes can be read from the store but not decoded as a picture. The layer must then
  // be null, and a step has to get by without it.
  RecordStore::saveBytes("x2b990", Bytes(10, 7));
  load(99);
  EXPECT_EQ(Scenery::instance().nearestLayer(), nullptr);
  steps(1);
}

}  // namespace
