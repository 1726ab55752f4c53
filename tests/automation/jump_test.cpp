/*
 * Checks where a jump ends on a small text map. Rows are 24 high, so the platform's top is 48, the
 * ground 96 and the last row 120.
 */
#include "automation/jump.h"

#include "support/bare_client_test.h"
#include "world/char/own_char.h"
#include "world/text_map.h"

struct JumpTest : BareClientTest {
  JumpTest() {
    showTextMap({
        "............",
        "............",
        "====........",
        "............",
        "########....",
        "########....",
    });
  }
};

TEST_F(JumpTest, StaysOnTheMapAndOnTheGround) {
  constexpr int top = 48, ground = 96, lastRow = 120;
  constexpr struct {
    const char* what;
    int x, y, dx, dy, toX, toY;
  } jumps[] = {
      {"left edge", 60, ground, -100, 0, 10, ground},
      {"right edge", 250, ground, 100, 0, 278, ground},
      {"sky", 60, top, 0, -100, 60, 0},
      {"from a platform", 60, top, 0, 100, 60, ground},
      {"on the ground", 60, ground, 0, 100, 60, ground},
      {"over a hole", 250, top, 0, 100, 250, lastRow},
  };
  OwnChar& own = Char::getOwnChar();
  for (const auto& jump : jumps) {
    own.x = jump.x;
    own.y = jump.y;
    jumpBy(jump.dx, jump.dy);
    EXPECT_TRUE(own.x == jump.toX && own.y == jump.toY) << jump.what << ": " << own.x << ", " << own.y;
  }
}
