/*
 * Checks how the engine treats data from outside: links, names in the log and picture files. The
 * pictures are built in memory, byte by byte or through encodePng, and are tried against the size
 * in their head, the limit for one picture and the total that unpacked pictures may hold together.
 */
#include "engine/platform.h"

#include "engine/texture.h"
#include "support/client_test.h"

namespace {

struct Platform : EngineTest {};

TEST_F(Platform, OpensWebLinksAlone) {
  for (const char* link : {"https://vantaro.vn/?a=1&b=2", "http://10.0.0.1:80/"})
    EXPECT_TRUE(engine::openLink(link)) << link;
  for (const char* link : {"x; touch /tmp/p", "file:///etc/passwd", "https://a b", "-h", "", "http"}) {
    EXPECT_FALSE(engine::openLink(link)) << link;
  }
}

TEST_F(Platform, NamesInTheLogDoNotCommandTheTerminal) {
  testing::internal::CaptureStdout();
  // The escape, the line break and U+009B, which is two bytes in UTF-8, turn into one question
  // mark each, while ó stays.
  engine::log("host: \x1B[2Jgió\n\u009B:1");
  EXPECT_EQ(testing::internal::GetCapturedStdout(), "host: ?[2Jgió??:1\n");
}

TEST_F(Platform, AnEnormousPictureIsRefusedBeforeItIsUnpacked) {
  const auto fileOf = [](uint8_t high) {  // high * 256 pixels wide and high
    return Bytes{0x89, 'P', 'N',  'G', 13, 10, 26,   10, 0,   0,   0,   13,  'I',  'H',  'D',  'R',
                 0,    0,   high, 0,   0,  0,  high, 0,  'I', 'E', 'N', 'D', 0xAE, 0x42, 0x60, 0x82};
  };
  EXPECT_TRUE(engine::openTexture(fileOf(1)));
  EXPECT_FALSE(engine::openTexture(fileOf(30)));
  EXPECT_FALSE(engine::decodeTexture(fileOf(1)));  // the head alone is no picture
}

TEST_F(Platform, PicturesFromOutsideCannotFillTheMemory) {
  const auto fileOf = [](int width, int height) {
    return engine::encodePng(*engine::createTexture(width, height, Bytes(size_t{4} * width * height)));
  };
  EXPECT_FALSE(engine::decodeTexture(fileOf(2001, 2000)));
  const Bytes file = fileOf(2000, 2000);  // 16 MB, once it is unpacked
  std::vector<engine::TexturePtr> kept;
  // Twenty pictures would take 320 MB, so one has to be refused on the way; once the others are
  // released, the same file must unpack again.
  while (kept.size() < 20) {
    if (!kept.emplace_back(engine::decodeTexture(file))) break;
  }
  EXPECT_FALSE(kept.back());
  kept.clear();
  EXPECT_TRUE(engine::decodeTexture(file));
}

TEST_F(Platform, APictureCannotHideItsSize) {
  const auto refuse = [](const char* name, const Bytes& file) {
    const int unpacked = engine::unpackedPictures();
    EXPECT_FALSE(engine::decodeTexture(file)) << name;
    EXPECT_EQ(engine::unpackedPictures(), unpacked) << name;
  };
  refuse("another block before the head of a PNG", {0x89, 'P', 'N', 'G', 13, 10, 26, 10, 0, 0, 0, 8, 'a', 'b',
                                                    'C',  'd', 0,   0,   0,  9,  0,  0,  0, 9, 0, 0, 0,   0});
  const Bytes large = {0xC0, 0, 17, 8, 0x75, 0x30, 0x75, 0x30},
              small = {0xFF, 0xC0, 0, 17, 8, 0, 9, 0, 9, 3, 0};
  // Bytes 4 and 5 serve as a false length. After the filler they are 0xC0 and 0, so the padding
  // ends at 4 + 49152, and a reader that skips that far meets the 9 by 9 head instead of the one
  // with 30000 by 30000.
  for (const Bytes& before :
       {Bytes{0xFF, 0xFF}, Bytes{0xFF, 0x01, 0xFF}}) {  // a filler, a block without a length
    Bytes jpeg = {0xFF, 0xD8};
    jpeg.insert(jpeg.end(), before.begin(), before.end());
    jpeg.insert(jpeg.end(), large.begin(), large.end());
    // What a reader skips that takes the next two bytes for a length.
    jpeg.resize(4 + (jpeg[4] << 8 | jpeg[5]));
    jpeg.insert(jpeg.end(), small.begin(), small.end());
    refuse("JPEG", jpeg);
  }
}

}  // namespace
