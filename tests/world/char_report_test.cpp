/*
 * Checks what the client tells the server about its own character: moves, used items and requests
 * to leave a map. The first tests set fields and call the character directly, then read the lines
 * from sent(). The OwnMovesTest cases play in a running world instead, where held keys or server
 * packets act over a number of steps and asked() gives the lines that resulted. Both calls also
 * empty what they return, so they are called beforehand to drop older lines.
 */
#include "net/item_type.h"
#include "net/requests/open_orders.h"
#include "panel/panel_screen.h"
#include "practice/packet.h"
#include "support/world_test.h"
#include "ui/key_codes.h"
#include "world/item/item.h"
#include "world/map/hint_popup.h"
#include "world/map/waypoint.h"

using CharReportTest = ConnectedTest;

TEST_F(CharReportTest, MovesAreToldOnceAndFlyingCostsMana) {
  auto& map = TileMap::instance();
  map.setGrid({10, 10, std::vector<int>(100)});
  // This is column 2 of row 5. With tiles of 24 pixels it begins at x 48 and y 120, so the place
  // (50, 120) used below stands on it.
  map.cells[5 * 10 + 2].flags = TileFlag::Standable;
  OwnChar& me = Char::getOwnChar();
  me.baseMp = 250;
  me.mp = 3;
  me.sentX = 0;
  // The height already counts as told, which is why the first report below carries x alone.
  me.sentY = 5 * 24;
  const auto moveTo = [&](int x, int y) {
    me.x = x;
    me.y = y;
    me.reportPlace();
  };
  sent();

  moveTo(50, 5 * 24);
  // The same place again must add no second line.
  moveTo(50, 5 * 24);
  EXPECT_EQ(sent(), std::vector<std::string>{"sendMove inAir=0 x=50"});
  EXPECT_EQ(me.mp, 3);

  moveTo(245, 30);  // beside the map is air
  EXPECT_EQ(sent(), std::vector<std::string>{"sendMove inAir=1 x=245 y=30"});
  EXPECT_EQ(me.mp, 1);
  // The flight before cost 2 mana, from 3 to 1. This one finds just 1 left and has to stop at 0
  // instead of going negative.
  moveTo(100, 30);
  EXPECT_EQ(me.mp, 0);
  me.shownMp.value = 3;
  me.shownMp.follow(me.mp);
  EXPECT_EQ(me.shownMp.value, 3) << "one sees what it has cost";
  me.mp = 3;
  me.mount.isAtHand = true;
  moveTo(120, 30);
  EXPECT_EQ(me.mp, 3) << "a mount flies by itself";

  sent();
  // Ten rows of 24 pixels end at 240, so this place is outside. Neither it nor the move after
  // exitRequested is sent, and sentX must not take the last x of 50.
  moveTo(100, 240);  // below the map
  Char::getOwnChar().exitRequested = true;
  moveTo(50, 50);
  EXPECT_TRUE(sent().empty());
  EXPECT_EQ(me.sentX, 100);
}

TEST_F(CharReportTest, ABeanIsFoundAmongOtherThings) {
  constexpr int stone = 5, bean = 6;
  OwnChar& own = Char::getOwnChar();
  // The stone comes first, so the search has to go by item type and not take the first thing in
  // the bag.
  for (const auto& [id, type] : {std::pair{stone, 0}, {bean, int{ItemType::BEAN}}}) {
    own.bagItems.push_back(std::make_shared<Item>());
    own.bagItems.back()->tmpl = std::make_shared<ItemTemplate>(ItemTemplate{.id = id, .type = type});
  }
  sent();
  EXPECT_TRUE(own.useBeanItem());
  EXPECT_EQ(sent().back(), "useItem action=0 index=-1 place=1 templateId=6");
}

TEST_F(CharReportTest, TheDeadUseNothing) {
  sent();
  Char::getOwnChar().state = CharState::Dead;
  Char::getOwnChar().useItem(0, 1, 3);
  EXPECT_TRUE(sent().empty());
}

class OwnMovesTest : public WorldTest {
 protected:
  // Takes all the lines asked since the last call and keeps the moves. The other lines are lost
  // with it, so a test that needs them must call asked() itself.
  Lines moves() {
    Lines lines = asked();
    std::erase_if(lines, [](const std::string& line) { return !line.starts_with("sendMove"); });
    return lines;
  }
};

TEST_F(OwnMovesTest, OthersHearOfARunWhileItLasts) {
  hold("right");
  steps(60);
  EXPECT_GE(moves().size(), 2u);
  release("right");
}

TEST_F(OwnMovesTest, OthersHearOfAFlightWhileItLasts) {
  hold("up");
  steps(30);
  EXPECT_GE(std::ranges::count_if(moves(), [](auto& line) { return line.starts_with("sendMove inAir=1"); }),
            2);
  // Right is held before up is let go, so the flight turns sideways without a moment in which no
  // key is down.
  hold("right");
  release("up");
  steps(10);
  EXPECT_GE(moves().size(), 1u);
  release("right");
  steps(200);
  EXPECT_EQ(own.y, GROUND);
  EXPECT_EQ(moves().back(), "sendMove inAir=0 x=" + std::to_string(own.x) + " y=" + std::to_string(GROUND));
}

TEST_F(OwnMovesTest, WhoIsPulledBackIsKnownToStandThere) {
  const int x = own.x - 50, y = GROUND;
  // He hangs 100 above the ground when the packet comes, so both coordinates have to change, and
  // the new place must be reported back.
  own.y = y - 100;
  const practice::Packet pull = practice::Packet(ServerCommand::RESET_POINT).int16(x).int16(y);
  hear(pull.command(), pull.payload());
  steps(60);
  EXPECT_EQ(std::pair(own.x, own.y), std::pair(x, y));
  EXPECT_EQ(moves().back(), "sendMove inAir=0 x=" + std::to_string(x) + " y=" + std::to_string(y));
}

TEST_F(OwnMovesTest, WhoLeavesTheFirstMapOfAPeopleAsksInAnotherWay) {
  constexpr int firstMap = 40;
  // The map id decides the kind of request: here the special one is expected, while the tests
  // further down look for the plain requestGateChange.
  TileMap::instance().mapId = firstMap;
  Waypoint::add(own.x + 50, GROUND - 50, own.x + 90, GROUND + 10, false, false, "Làng");
  hold("right");
  ASSERT_TRUE(waitUntil([] { return Char::getOwnChar().exitRequested; }));
  steps(3);
  EXPECT_EQ(asked().back(), "requestGateChangeSpecial");
  EXPECT_TRUE(OpenOrders::instance().isBlocking());
  EXPECT_FALSE(canvas.keyHold[KeyCodes::RIGHT]) << "nobody runs on in the next map";
}

TEST_F(OwnMovesTest, ThePictureFollowsWhoIsCarriedOff) {
  own.captured = true;
  own.x += 400;
  steps(60);
  EXPECT_TRUE(camera.showsColumn(own.x));
}

TEST_F(OwnMovesTest, WhoFallsToTheBottomOfSomeMapsLeavesThem) {
  for (const int mapId : {5, 46}) {
    SCOPED_TRACE(mapId);
    TileMap::instance().mapId = mapId;
    // The told place is set along with the real one, so that putting him here is not itself a move
    // to report.
    own.x = own.sentX = 300;
    own.y = own.sentY = TileMap::instance().pixelHeight - 40;
    own.state = CharState::Stand;
    steps(3);
    const Lines lines = asked();
    // The fall is the same on both maps, yet just map 46 asks to leave, and once, although several
    // steps pass.
    EXPECT_EQ(std::ranges::count(lines, "requestGateChange"), mapId == 46 ? 1 : 0);
  }
}

TEST_F(OwnMovesTest, AClosedDoorOpensForNobody) {
  Waypoint::add(own.x - 30, GROUND - 50, own.x + 30, GROUND + 10, true, false, "Nhà");
  steps(60);  // until its name can be seen
  const auto opens = [this] {
    // Each try starts from a fresh position and an emptied list, so an earlier request can't be
    // counted again.
    own.resetPosition(own.x, own.y);
    asked();
    press("return");
    return std::ranges::count(asked(), "requestGateChange") > 0;
  };
  EXPECT_TRUE(opens());
  own.task = std::make_shared<Task>(Task{0, 3});
  EXPECT_FALSE(opens()) << "a newcomer stays at home";
  // The task is moved on first. Otherwise the door would stay shut for the newcomer's reason and
  // the hidden label would prove nothing.
  own.task->taskId = 20;
  TileMap::instance().gates[0]->label->visible = false;
  EXPECT_FALSE(opens()) << "and a gate may have no sign yet";
}

TEST_F(OwnMovesTest, WhoIsMovedByASkillSeesTheWorldAgain) {
  PanelScreen::instance().open(PanelScreen::TYPE_CHARACTER);
  PanelScreen::instance().show();
  steps(60);
  ASSERT_TRUE(PanelScreen::instance().isShown);
  const practice::Packet jump = practice::Packet(ServerCommand::CHAR_JUMP_TO).int32(own.charId);
  // The packet is copied and extended, since the id of the character has to come before the place
  // he jumps to.
  hear(jump.command(), practice::Packet(jump).int16(own.x + 50).int16(GROUND).byte(0).payload());
  steps(60);
  EXPECT_FALSE(PanelScreen::instance().isShown);
}
