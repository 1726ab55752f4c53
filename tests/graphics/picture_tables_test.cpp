/*
 * Checks where pictures come from: sheets, stored records, packaged files or the server. The tests
 * first ask for a picture, then hand over an answer, and then act out the next start by loading
 * from the records again. What was painted is judged by the number of quads drawn. The size check
 * that the server announces decides whether a stored picture still counts.
 */
#include "base/byte_writer.h"
#include "base/clock.h"
#include "base/data_writer.h"
#include "base/record_store.h"
#include "base/text_scrambler.h"
#include "engine/files.h"
#include "engine/renderer.h"
#include "graphics/anchor.h"
#include "graphics/image_cache.h"
#include "graphics/image_source.h"
#include "graphics/small_image_table.h"
#include "support/bare_client_test.h"
#include "support/connected_test.h"
#include "world/effects/effect_instance.h"
#include "world/map/tile_map.h"
#include "world/map/waypoint.h"
#include "world/mob/mob.h"
#include "world/painted_box.h"

namespace {

class PictureTables : public BareClientTest {
 protected:
  PictureTables() {
    SmallImageTable::loadSheets();
    // Comes after loadSheets(), which could otherwise put its own sheet here. The blank one is
    // large enough for the parts that the tests place on it.
    table.sheets[0] = Image::createBlank(1000, 1000);
  }

  // How many pictures the painter draws.
  template <class Paint>
  int drawn(Paint paint) {
    const int before = engine::drawCounts().quads;
    paint();
    return engine::drawCounts().quads - before;
  }
  int drawn(int id) {
    return drawn([&] { SmallImageTable::paint(g, id, 0, 0, 0, Anchor::CENTER); });
  }
  // The announced number is written as given and may be larger than the number of parts that
  // follow, which makes a record that ends too early.
  static void saveParts(std::initializer_list<SmallImageTable::Part> parts, int announced) {
    DataWriter out;
    out.writeShort(announced);
    for (const auto& part : parts) {
      out.writeByte(part.sheet);
      for (int value : {part.x, part.y, part.width, part.height}) out.writeShort(value);
    }
    RecordStore::saveBytes("VT_image", out.bytes());
  }

  Canvas g;
  SmallImageTable& table = SmallImageTable::instance();
  // value() throws if the resource is missing, so no test runs without a real picture.
  const Bytes png = engine::readResource("res/x4/img/map0.png").value();
};

constexpr int SERVER_ONLY = 30'000;  // no packaged picture has this id

}  // namespace

TEST_F(PictureTables, IconsComeFromTheirSheet) {
  saveParts({{0, 0, 0, 20, 20}, {0, 0, 0, 256, 20}, {9, 0, 0, 20, 20}}, 4);
  // Four parts are announced and three follow. The result is false, yet the three that were read
  // stay in use. Of these, id 2 names sheet 9, which gives nothing to draw.
  EXPECT_FALSE(SmallImageTable::reloadParts());  // one is missing
  EXPECT_EQ(drawn(0), 1);
  EXPECT_EQ(drawn(1), 0);  // too large for a sheet, and nothing else is known
  EXPECT_EQ(drawn(2), 0);
  EXPECT_EQ(drawn(3), 0);
  for (int id : {-1, 4, 40'000}) EXPECT_EQ(drawn(id), 0) << id;
}

TEST_F(PictureTables, MissingIconIsAskedForOnceAndThenShown) {
  // The list needs one entry more than the id, since the id is used as its index.
  SmallImageTable::announce(std::vector<int8_t>(SERVER_ONLY + 1));
  EXPECT_EQ(drawn(SERVER_ONLY), 0);
  EXPECT_EQ(table.smalls[SERVER_ONLY].image, table.placeholder);
  // Ten bytes that are no picture must neither replace the placeholder nor leave a record for the
  // next run.
  SmallImageTable::receive(SERVER_ONLY, Bytes(10, 7));
  EXPECT_EQ(table.smalls[SERVER_ONLY].image, table.placeholder);
  EXPECT_FALSE(RecordStore::loadBytes(SmallImageTable::recordName(SERVER_ONLY)));

  SmallImageTable::receive(SERVER_ONLY, png);
  EXPECT_EQ(drawn(SERVER_ONLY), 1);
  // This id lies beyond the 30,001 announced entries; it must do no harm.
  SmallImageTable::receive(40'000, png);

  // The next run finds it in the records, unless the server has another one by now.
  std::vector<int8_t> checks(SERVER_ONLY + 1);
  for (const bool isCurrent : {true, false}) {
    // The check is the size modulo 127: for 1000 bytes it would be 111, and 112 for the outdated
    // case. A record whose size does not match is passed over, and the placeholder stays.
    checks[SERVER_ONLY] = static_cast<int8_t>((png.size() + (isCurrent ? 0 : 1)) % 127);
    SmallImageTable::announce(checks);
    SmallImageTable::load(SERVER_ONLY);
    EXPECT_EQ(table.smalls[SERVER_ONLY].image != table.placeholder, isCurrent);
  }
}

TEST_F(PictureTables, ADecorationIsSeenWhenItsPictureComesAndAtTheNextStart) {
  auto& shared = BgItem::shared();
  BgItem decoration;
  decoration.imageId = SERVER_ONLY;
  decoration.layer = 1;
  TileMap::instance().decorations = {decoration};
  const auto isSeen = [&] { return drawn([&] { decoration.paint(g); }) > 0; };
  // The request comes before the answer, and until then painting the decoration draws nothing.
  BgItem::loadImage(SERVER_ONLY);
  EXPECT_FALSE(isSeen());

  ByteWriter answer;
  answer.writeShort(SERVER_ONLY);
  answer.writeInt(static_cast<int>(png.size()));
  answer.write(png);
  hear(ServerCommand::BG_ITEM_DATA, answer.bytes());
  EXPECT_TRUE(isSeen());
  constexpr int mirrored = 45;
  TileMap::instance().mapId = mirrored;
  TileMap::instance().pixelWidth = 400;
  EXPECT_EQ(drawn([&] { decoration.paint(g); }), 2) << "on both sides of the map";
  // Back to a map without the mirrored copy, as the box measured below must hold a single picture.
  TileMap::instance().mapId = 0;

  shared.sizeChecks.resize(SERVER_ONLY + 1);
  for (const bool isCurrent : {true, false}) {
    // With the images cleared, loadImage() has to go back to the stored record. If the check does
    // not match, what it leaves has a width of 1 at most.
    shared.images.clear();
    shared.sizeChecks[SERVER_ONLY] = static_cast<int8_t>((png.size() + (isCurrent ? 0 : 1)) % 127);
    BgItem::loadImage(SERVER_ONLY);
    EXPECT_EQ(shared.images[{SERVER_ONLY}]->width > 1, isCurrent);
  }

  constexpr int packaged = 10, column = 10, row = 5;
  decoration.imageId = packaged;
  decoration.layer = 2;
  // placed() turns column and row into a position: the box should begin near 10 tiles across and 5
  // tiles down, give or take 10 pixels.
  decoration = BgItem::placed(decoration, column, row);
  BgItem::loadImage(packaged);
  const PaintedBox box = paintedBox([&](Canvas& canvas) { decoration.paint(canvas); });
  EXPECT_FALSE(box.isEmpty());
  EXPECT_NEAR(box.left, column * TileMap::TILE_SIZE, 10);
  EXPECT_NEAR(box.top, row * TileMap::TILE_SIZE, 10);
}

TEST_F(ConnectedTest, WhatNoFileShowsIsAskedForOnce) {
  constexpr int missing = 90;
  // One entry more than the id, so that index 90 exists.
  Mob::shared().mobTemplates.resize(missing + 1);
  const auto load = [] {
    BgItem::loadImage(SERVER_ONLY);
    Mob::loadSprites(missing);
    const EffectInstance effect(SERVER_ONLY, 0, 0, 3, 1, 1);
  };
  load();
  EXPECT_EQ(asked(),
            (std::vector<std::string>{"requestDecorationImage bgId=30000", "requestMobTemplate templateId=90",
                                      "requestEffectData effectId=30000"}));
  // asked() hands out what has been asked for since its last call, so an empty answer means that
  // the second round sent no request.
  load();
  EXPECT_TRUE(asked().empty());
}

TEST_F(PictureTables, ManyIconsAreDropped) {
  SmallImageTable::announce(std::vector<int8_t>(300));
  // At 200 pictures purge() keeps them; one more and they are dropped.
  for (int count : {200, 201}) {
    for (int i = 0; i < count; i++) table.smalls[i].image = table.placeholder;
    SmallImageTable::purge();
    EXPECT_EQ(table.smalls[0].image != nullptr, count == 200);
  }
}

TEST_F(PictureTables, NamedPictureIsAskedForNowAndThen) {
  // A call to get() that sends a request sets the countdown to 200, and later calls take one off.
  // After 200 and 199, another 198 calls lead down to 1, and the next one asks again.
  auto countdown = [] { return ImageCache::get("banner_3").requestCountdown; };
  EXPECT_EQ(countdown(), 200);  // asked at once
  EXPECT_EQ(countdown(), 199);
  for (int i = 0; i < 198; i++) countdown();
  EXPECT_EQ(countdown(), 200);
  ImageCache::put("banner_3", nullptr, 1);  // the server has none
  EXPECT_EQ(countdown(), 199);
  ImageCache::put("banner_3", Image::createBlank(4, 8), 2);
  EXPECT_TRUE(ImageCache::get("banner_3").image);
  EXPECT_EQ(ImageCache::get("banner_3").frames, 2);
}

TEST_F(PictureTables, NamedPictureStaysForTheNextRun) {
  // A name with slashes and dots has to be found again under exactly that name.
  ImageCache::save("a/../b", 3, png);
  const CachedImage& found = ImageCache::get("a/../b");
  EXPECT_TRUE(found.image);
  EXPECT_EQ(found.frames, 3);

  const auto unusedFor = [](int seconds) {
    for (auto& [name, entry] : ImageCache::table())
      entry.lastUse = Clock::currentTimeMillis() / 1000 - seconds;
    ImageCache::checkDelHash(10, false);
  };
  unusedFor(595);
  EXPECT_TRUE(ImageCache::table().contains("a/../b"));
  ImageCache::table().begin()->second.lastUse = 0;
  // get() renews lastUse, so the entry outlives a clean-up that would have taken it with the 0 set
  // above.
  ImageCache::get("a/../b");  // in use again
  ImageCache::checkDelHash(10, false);
  EXPECT_TRUE(ImageCache::table().contains("a/../b"));
  unusedFor(601);
  EXPECT_TRUE(ImageCache::table().empty());
}

TEST_F(PictureTables, PicturesThatCameWithFlippedBitsAreThereAtTheNextStart) {
  MachineSettings::instance().resourceBitFlip = true;
  Bytes flipped = png;
  TextScrambler::flipLowBits(flipped);
  std::vector<int8_t> checks(SERVER_ONLY + 1);
  // Flipping bits leaves the size as it is, so the check can be taken from the plain picture.
  checks[SERVER_ONLY] = static_cast<int8_t>(png.size() % 127);
  SmallImageTable::announce(checks);

  ByteWriter icon, banner;
  icon.writeInt(SERVER_ONLY);
  banner.writeUTF("banner_3");
  banner.writeByte(3);  // frames
  for (const auto& [command, out] :
       {std::pair{ServerCommand::SMALL_IMAGE, &icon}, {ServerCommand::IMAGE_BY_NAME, &banner}}) {
    // The two messages differ in their heads; both end with the length and the flipped bytes.
    out->writeInt(static_cast<int>(flipped.size()));
    out->write(flipped);
    hear(command, out->bytes());
  }

  // The first round looks at what has just arrived. The second clears the cache and loads the icon
  // anew, so both pictures must come from the records, readable and with their frames.
  for (const bool isNextStart : {false, true}) {
    SCOPED_TRACE(isNextStart);
    if (isNextStart) {
      SmallImageTable::announce(checks);
      ImageCache::table().clear();
      SmallImageTable::load(SERVER_ONLY);
    }
    EXPECT_EQ(drawn(SERVER_ONLY), 1);
    EXPECT_NE(table.smalls[SERVER_ONLY].image, table.placeholder);
    EXPECT_TRUE(ImageCache::get("banner_3").image);
    EXPECT_EQ(ImageCache::get("banner_3").frames, 3);
  }
}

TEST_F(PictureTables, SourcesAreKept) {
  ImageSource::shared().serverSources = {{"maps", 3}, {"icons", -2}};
  ImageSource::saveServerList();
  ImageSource::loadStored();
  EXPECT_EQ(ImageSource::storedVersion("icons"), -2);
  // A name that was not saved gives -1, which differs from the stored negative version -2.
  EXPECT_EQ(ImageSource::storedVersion("sounds"), -1);
}
