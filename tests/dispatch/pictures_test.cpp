/*
 * Plays server messages that carry pictures to a client without a window and checks what they
 * leave in the shared tables. The fixture builds PNG bytes, with or without flipped low bits, and
 * a small block of sprite data. Each test wraps them in a packet, passes it to hear, and reads the
 * result back by the id it sent.
 */
#include "base/record_store.h"
#include "base/text_scrambler.h"
#include "graphics/canvas.h"
#include "graphics/effect_data.h"
#include "practice/packet.h"
#include "support/bare_client_test.h"
#include "world/effects/effect_instance.h"
#include "world/map/bg_item.h"
#include "world/map/tile_map.h"
#include "world/mob/mob.h"

using practice::Packet;
using enum ServerCommand;

namespace {

struct PicturesTest : BareClientTest {
  PicturesTest() { MachineSettings::instance().resourceBitFlip = true; }

  // The picture is 12 pixels wide, yet the tests expect a width of 6, because getWidth gives half
  // the pixels here; the picture of 20 further down gives 10 in the same way.
  static Bytes picture(bool isFlipped) {
    Bytes png = engine::encodePng(*Image::createBlank(12, 10)->texture);
    if (isFlipped) TextScrambler::flipLowBits(png);
    return png;
  }
  // One part, with places of two bytes in the sheet; one frame with it, in an order of two steps.
  static Bytes sprites() {
    Packet data(EFFECT_DATA, 1);
    data.byte(0).int16(300).int16(301).byte(20).byte(21);
    data.int16(1).byte(1).int16(0).int16(0).byte(0);
    return data.int16(2).int16(0).int16(0).payload();
  }
  static void expectSprites(const EffectData& data) {
    ASSERT_EQ(data.parts.size(), 1u);
    EXPECT_EQ(data.parts[0].y, 301);
    EXPECT_EQ(data.sequence.size(), 2u);
    EXPECT_EQ(Image::getWidth(data.image), 6);
  }
  static constexpr int wide = 2;
};

}  // namespace

TEST_F(PicturesTest, OfADecorationIsKeptForTheNextStart) {
  const Bytes file = picture(true);
  // The decoration has to be on the map before its picture is heard, since the tinted copy checked
  // below belongs to its layer and to tile set 1.
  BgItem shown;
  shown.imageId = 9, shown.layer = 1;
  TileMap::instance().tileSetId = 1;
  TileMap::instance().decorations = {shown};
  hear(Packet(BG_ITEM_DATA).int16(9).block(file));
  auto& images = BgItem::shared().images;
  EXPECT_EQ(Image::getWidth(images[{9}]), 6);
  const BgItem::Picture tinted{9, 1, 1};
  EXPECT_TRUE(images[tinted]) << "in the colours of the map that waits for it";
  EXPECT_EQ(RecordStore::loadBytes("2bgItem9"), file);
  Bytes drawnAnew = engine::encodePng(*Image::createBlank(20, 20)->texture);
  TextScrambler::flipLowBits(drawnAnew);
  hear(Packet(BG_ITEM_DATA).int16(9).block(drawnAnew));
  EXPECT_EQ(Image::getWidth(images[tinted]), 10) << "not the old one";
  // The picture of 20 by 20 came last, so the first file is heard again before the images are
  // cleared. The 6 below then comes from what loadImage finds in the record store.
  hear(Packet(BG_ITEM_DATA).int16(9).block(file));
  images.clear();
  BgItem::loadImage(9);
  EXPECT_EQ(Image::getWidth(images[{9}]), 6);
  hear(Packet(BG_ITEM_DATA).int16(8).int32(-1));
  EXPECT_TRUE(images[{8}]) << "there is none, and nobody asks again";
}

TEST_F(PicturesTest, OfAnEffectComeWithItsFrames) {
  constexpr int id = 5000;
  const EffectInstance waiting(id, 0, 0, 3, 1, 1);
  hear(Packet(EFFECT_DATA).int16(id).block(sprites()).byte(wide).block(picture(true)));
  expectSprites(*EffectInstance::findTemplate(id));
}

TEST_F(PicturesTest, OfAMobComeWithItsMoves) {
  // Six entries, so that index 5 exists for the packet.
  Mob::shared().mobTemplates.resize(6);
  Packet moves(MOB_TEMPLATE_SPRITE, 5);
  // This picture goes in without flipped bits although the setting is on. The bytes after it make
  // two rows: one frame, 7, then two frames, 8 and 9.
  moves.byte(wide).block(sprites()).block(picture(false)).byte(2).byte(2).byte(1).byte(7).byte(2).byte(8);
  moves.byte(9);
  hear(moves);
  expectSprites(*Mob::findTemplate(5)->spriteData);
  EXPECT_EQ(Mob::shared().frameTables[5], (std::vector<Mob::Frames>{{7}, {8, 9}}));
}
