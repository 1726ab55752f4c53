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

}  // namespace
