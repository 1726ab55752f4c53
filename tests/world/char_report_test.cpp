#include "support/connected_test.h"
#include "world/char/own_char.h"
#include "world/map/tile_map.h"

using CharReportTest = ConnectedTest;

TEST_F(CharReportTest, MovesAreToldOnceAndFlyingCostsMana) {
  auto& map = TileMap::instance();
  map.setGrid({10, 10, std::vector<int>(100)});
  map.types.assign(100, 0);
  map.types[5 * 10 + 2] = TileFlag::Standable;
  OwnChar& me = Char::getOwnChar();
  me.baseMp = 250;
  me.mp = 3;
  me.sentX = 0;
  me.sentY = 5 * 24;
  const auto moveTo = [&](int x, int y) {
    me.x = x;
    me.y = y;
    Char::report();
  };
  sent();

  moveTo(50, 5 * 24);
  moveTo(50, 5 * 24);
  EXPECT_EQ(sent(), std::vector<std::string>{"sendMove inAir=0 x=50"});
  EXPECT_EQ(me.mp, 3);

  moveTo(245, 30);  // beside the map is air
  EXPECT_EQ(sent(), std::vector<std::string>{"sendMove inAir=1 x=245 y=30"});
  EXPECT_EQ(me.mp, 1);
  moveTo(100, 30);
  EXPECT_EQ(me.mp, 0);

  sent();
  moveTo(100, 240);  // below the map
  Char::shared().exitRequested = true;
  moveTo(50, 50);
  EXPECT_TRUE(sent().empty());
  EXPECT_EQ(me.sentX, 100);
}

TEST_F(CharReportTest, TheDeadUseNothing) {
  sent();
  Char::getOwnChar().state = CharState::Dead;
  Char::getOwnChar().useItem(0, 1, 3);
  EXPECT_TRUE(sent().empty());
}
