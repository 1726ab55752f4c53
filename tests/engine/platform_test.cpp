#include "engine/platform.h"

#include "engine/texture.h"
#include "support/client_test.h"

namespace {

struct Platform : EngineTest {};

TEST_F(Platform, OpensWebLinksAlone) {
  for (const char* link : {"https://vantaro.vn/?a=1&b=2", "http://10.0.0.1:80/"}) EXPECT_TRUE(engine::openLink(link)) << link;
  for (const char* link : {"x; touch /tmp/p", "file:///etc/passwd", "https://a b", "-h", "", "http"}) {
    EXPECT_FALSE(engine::openLink(link)) << link;
  }
}

TEST_F(Platform, AnEnormousPictureIsRefusedBeforeItIsUnpacked) {
  const auto fileOf = [](uint8_t high) {  // high * 256 pixels wide and high
    return Bytes{0x89, 'P', 'N', 'G', 13, 10, 26, 10, 0, 0, 0, 13, 'I', 'H', 'D', 'R', 0, 0, high, 0, 0, 0, high, 0,
                 'I',  'E', 'N', 'D', 0xAE, 0x42, 0x60, 0x82};
  };
  EXPECT_TRUE(engine::openTexture(fileOf(1)));
  EXPECT_FALSE(engine::openTexture(fileOf(30)));
  EXPECT_FALSE(engine::decodeTexture(fileOf(1)));  // the head alone is no picture
}

}  // namespace
