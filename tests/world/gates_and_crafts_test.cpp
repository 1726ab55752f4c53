/*
 * These tests cover the gates of a map with the labels floating over them, and the crafts that
 * carry characters in and out. Map, popups, crafts and player are shared objects, so the fixture
 * rebuilds a small map and empties the gates and popups before each of its tests. Adding a
 * waypoint creates a gate whose label holds a command, and performing that command sends the
 * player walking or asks to leave the map. Crafts are stepped until they vanish from their shared
 * list. The last test uses a connected client instead, to see the order of what is sent.
 */
#include "net/requests/open_orders.h"
#include "support/bare_client_test.h"
#include "support/connected_test.h"
#include "ui/command.h"
#include "world/char/own_char.h"
#include "world/map/hint_popup.h"
#include "world/map/tile_map.h"
#include "world/map/transport.h"
#include "world/map/waypoint.h"
#include "world/map_things.h"
#include "world/painted_box.h"
#include "world/tasks/task.h"

namespace {

// A map of 40 x 20 tiles with ground from row 10 on.
class GatesAndCrafts : public BareClientTest {
 protected:
  TileMap& map = TileMap::instance();
  OwnChar& player = Char::getOwnChar();

  GatesAndCrafts() {
    map.setGrid({40, 20, std::vector<int>(800)});
    map.pixelWidth = 40 * TileMap::TILE_SIZE;
    map.pixelHeight = 20 * TileMap::TILE_SIZE;
    // Cells lie row by row, 40 to a row, so index 400 = 10 * 40 is the first cell of row 10 and
    // the lower half of the map can be stood on.
    for (int i = 400; i < 800; i++) map.cells[i].flags = Standable;
    map.mapId = 5;
    map.gates.clear();
    HintPopup::shared().popups.clear();
  }

  // Tells whether Waypoint::add keeps or drops a gate. The map id has to be set before the call,
  // since the answer depends on it, and the gates are emptied so that an earlier row cannot count.
  bool hasGate(int mapId, int minX, int minY, bool isRaceGate) {
    map.mapId = mapId;
    map.gates.clear();
    Waypoint::add(minX, minY, minX + 50, minY + 40, true, isRaceGate, "Làng");
    return !map.gates.empty();
  }

  // Steps until no craft is left; -1 when one stays.
  static int fly(std::shared_ptr<Transport> craft) {
    Transport::add(std::move(craft));
    // The limit turns a craft that never finishes into a failed test instead of an endless loop.
    // The list is looked at before each update, so the result is the number of updates that were
    // needed.
    for (int i = 0; i < 2000; i++) {
      if (Transport::shared().transports.empty()) return i;
      GameCanvas::instance().gameTick++;
      Transport::updateAll();
    }
    return -1;
  }
};

}  // namespace

TEST_F(GatesAndCrafts, GatesOfOtherRacesAreHidden) {
  player.race = 1;
  // For a player of race 1, map 22 drops the gate at x 10 but keeps those at 30 and -5, and map 46
  // draws its line between y 150 and 151. A race gate is kept on map 7 and dropped on map 0, where
  // an ordinary gate stays.
  const struct {
    int mapId, minX, minY;
    bool isRaceGate, isThere;
  } rows[] = {{22, 10, 100, false, false},  {22, 30, 100, false, true},  {22, -5, 100, false, true},
              {46, 100, 151, false, false}, {46, 100, 150, false, true}, {7, 100, 100, true, true},
              {0, 100, 100, true, false},   {0, 100, 100, false, true}};
  for (const auto& row : rows) {
    EXPECT_EQ(hasGate(row.mapId, row.minX, row.minY, row.isRaceGate), row.isThere)
        << row.mapId << " " << row.minX;
  }
}

TEST_F(GatesAndCrafts, GateLeadsThePlayerThrough) {
  Waypoint::add(480, 200, 528, 240, true, false, "Rừng");
  const auto gate = map.gates.front();
  // Set by hand because this test runs no popup updates, which otherwise decide whether a label
  // shows.
  gate->label->visible = true;
  player.autoAttackArmed = true;
  player.x = 100;
  player.y = 240;
  gate->label->command->perform();
  ASSERT_TRUE(player.moveTarget);
  // The target is the middle of the gate, (480 + 528) / 2 = 504. It lies to the right of the
  // player at 100, hence direction 1.
  EXPECT_EQ(player.moveTarget->x, 504);
  EXPECT_EQ(player.direction, 1);
  EXPECT_FALSE(Char::getOwnChar().exitRequested || player.autoAttackArmed);
  ASSERT_TRUE(player.pendingCommand);

  // No walking is simulated: the player is put on the target and the command left for the arrival
  // is run by hand.
  player.x = 504;
  player.pendingCommand();
  EXPECT_TRUE(Char::getOwnChar().isMovedByOthers());
  EXPECT_TRUE(OpenOrders::instance().isBlocking()) << "one has to wait";

  // The map has changed meanwhile: nothing is left to press.
  const auto label = gate->label;
  map.gates.clear();
}

TEST_F(GatesAndCrafts, ASideExitIsWalkedInto) {
  Waypoint::add(0, 192, 24, 240, false, false, "Rừng");
  player.x = 200;
  player.y = 240;
  player.autoAttackArmed = true;
  map.gates.front()->label->command->perform();
  ASSERT_TRUE(player.moveTarget);
  // Again the middle of the gate, here in both directions: (0 + 24) / 2 = 12 and (192 + 240) / 2 =
  // 216. Walking there is all that is needed, so unlike at the gate above no command is left
  // pending.
  EXPECT_EQ(std::pair(player.moveTarget->x, player.moveTarget->y), std::pair(12, 216));
  EXPECT_EQ(player.direction, -1);
  EXPECT_FALSE(player.pendingCommand || player.autoAttackArmed);
}

TEST_F(GatesAndCrafts, LabelsShowThemselvesNearThePlayer) {
  Waypoint::add(480, 200, 528, 240, true, false, "Rừng");
  const HintPopup& label = *map.gates.front()->label;
  // Runs the given number of popup updates first. A label counts as shown when it is visible and
  // not hidden as well, so both flags have to agree.
  const auto isShown = [&](int steps) {
    for (; steps > 0; steps--) HintPopup::updateAll();
    return label.visible && !label.hidden;
  };
  player.x = 500;
  player.y = 240;
  EXPECT_FALSE(isShown(45)) << "nobody goes back who has only just come";
  // The updates add up: 45 were too few, 55 in all are enough.
  EXPECT_TRUE(isShown(10));
  player.x = 200;
  EXPECT_FALSE(isShown(1)) << "too far away";

  // In the first task only the step that leads there shows them.
  player.task = std::make_shared<Task>(Task{.steps = std::vector<Task::Step>(3)});
  // The player still stands at x 200, where the label was just found hidden, so in step 1 it shows
  // in spite of the distance.
  for (const int step : {0, 1, 2}) {
    player.task->step = step;
    EXPECT_EQ(isShown(20), step == 1) << step;
  }
}

TEST_F(GatesAndCrafts, LabelsStandOverTheirGates) {
  constexpr int village = 5, bottomExits = 46, fortress = 47, raceStart = 39;
  const struct {
    int mapId, minX, minY, maxX, maxY;
    bool isEntry;
  } gates[]{
      {village, 480, 200, 528, 240, true},   {village, 480, 0, 528, 24, true},
      {village, 936, 192, 960, 240, false},  {bottomExits, 480, 120, 528, 144, false},
      {fortress, 480, 200, 528, 240, false}, {raceStart, 480, 200, 528, 240, true},
  };
  for (const auto& gate : gates) {
    SCOPED_TRACE(testing::Message() << gate.mapId << ": " << gate.minX << " " << gate.minY);
    map.mapId = gate.mapId;
    map.gates.clear();
    Waypoint::add(gate.minX, gate.minY, gate.maxX, gate.maxY, gate.isEntry, false, "Rừng");
    const HintPopup& label = *map.gates.front()->label;
    // The tolerance is wide because a label for a gate at the side of the map, such as 936 to 960,
    // is pushed inwards and cannot stand centred over it.
    EXPECT_NEAR(label.left + label.boxWidth / 2, (gate.minX + gate.maxX) / 2, 90);
    // A gate at the very top has no room above it, so its label is measured from y 32 instead of 0
    // and may hang over the gate.
    EXPECT_NEAR(label.top + label.boxHeight, std::max(gate.minY, 32), 40);
    EXPECT_GE(label.top, -10);
  }
}

TEST_F(GatesAndCrafts, LabelsStandBelowTheListButNotOnThePeople) {
  constexpr int besidePeople = 24;
  Camera& camera = Camera::instance();
  player.x = 500;
  player.y = 240;
  // The gate below is placed at camera.y, so the camera has to be in position before that is read.
  camera.enterMap(-1, -1);
  Waypoint::add(480, camera.y, 528, 240, false, false, "Rừng");
  const HintPopup& label = *map.gates.front()->label;
  const int lowest = player.y - besidePeople - label.boxHeight;
  // Each pair holds the lower edge of the list, counted from the top of the picture, and the
  // expected top of the label on the map. A list of 60 pushes the label to camera.y + 60. One of
  // 400 would push it onto the player, so it stops 24 above the player's position.
  for (const auto& [list, top] : {std::pair{60, camera.y + 60}, {400, lowest}}) {
    HintPopup::shared().covers = {{0, canvas.width, list}};
    EXPECT_EQ(label.shownTop(), top) << list;
  }
}

TEST_F(GatesAndCrafts, LabelsStayInsideTheMap) {
  const auto width = [](const char* text) { return HintPopup(text, 400, 300).boxWidth; };
  // Both texts name their own length: nine characters still get the narrow box, ten get the wide
  // one.
  EXPECT_EQ(width("chín chữ!"), 70);
  EXPECT_EQ(width("mười chữ !"), 110);
  for (int x : {0, 10, 24, 25, 500, 940, 950, 960}) {
    const HintPopup popup("Núi", x, 300);
    EXPECT_TRUE(popup.left > 30 && popup.left + popup.boxWidth < map.pixelWidth - 30) << x;
  }
}

TEST_F(GatesAndCrafts, ALabelGrowsWithItsText) {
  HintPopup popup("Núi", 400, 300);
  // The new lines are laid out around the same point, so the box has to stay centred on x 400 and
  // grow upwards, with its lower edge still above y 300.
  popup.setLines({"Một dòng chữ dài hơn nhiều", "và một dòng nữa"}, 400, 300);
  EXPECT_GE(popup.boxWidth, popup.textWidth);
  EXPECT_NEAR(popup.left + popup.boxWidth / 2, 400, 10);
  EXPECT_GT(popup.boxHeight, 24);
  EXPECT_LT(popup.top + popup.boxHeight, 300);
}

TEST_F(GatesAndCrafts, PressedLabelActsOnceAfterItsGlow) {
  auto popup = std::make_shared<HintPopup>("Núi", 400, 300);
  int presses = 0;
  popup->command = std::make_shared<Command>("", [&] { presses++; });
  HintPopup::add(popup);
  popup->setHighlight(10);
  // The highlight falls by one per update, from 10 before the first to 1 before the tenth, and the
  // command must not have run by then. After eleven updates it has run exactly once.
  for (int i = 0; i < 10; i++) {
    EXPECT_EQ(popup->highlight, 10 - i);
    EXPECT_EQ(presses, 0);
    HintPopup::updateAll();
  }
  HintPopup::updateAll();
  EXPECT_EQ(presses, 1);
}

TEST_F(GatesAndCrafts, CraftsBringAndTakeThePlayer) {
  Camera& camera = Camera::instance();
  for (int kind : {0, 1, 2, 3, 4}) {
    player.inTransport = true;
    player.x = 100;
    // Reset for each kind, so that the check below cannot pass with the position left by the craft
    // before.
    camera.targetX = 0;
    EXPECT_NE(fly(std::make_shared<Transport>(480, 5, 0, 1, true, true, kind)), -1) << kind;
    EXPECT_FALSE(player.inTransport);
    EXPECT_EQ(player.x, 480);
    EXPECT_EQ(camera.targetX + camera.width / 2, 480);
    EXPECT_NEAR(player.y, 10 * TileMap::TILE_SIZE - 30, 30);

    // The first craft has just put the player down at x 480, and this one starts there near the
    // ground and takes the player away again. The two flights depend on that order.
    EXPECT_NE(fly(std::make_shared<Transport>(480, 230, 0, 1, false, true, kind)), -1) << kind;
    EXPECT_TRUE(player.inTransport && Char::getOwnChar().exitRequested);
  }
}

TEST_F(GatesAndCrafts, CraftsAreSeenWhereTheyLand) {
  constexpr int x = 300, ground = 10 * TileMap::TILE_SIZE;
  for (int kind : {0, 1, 2, 3}) {
    Transport craft(x, 5, 0, 1, true, false, kind);
    const auto seen = [&] { return paintedBox([&](Canvas& g) { craft.paint(g); }); };
    int steps = 0;
    // This craft is not in the shared list, so it is updated directly until it has come down to
    // the ground. The limit of 200 catches one that never does.
    for (; steps < 200 && craft.y < ground; steps++) craft.update();
    EXPECT_LT(steps, 200);
    const PaintedBox landed = seen();
    EXPECT_NEAR(landed.middleX(), x, 20) << kind;
    EXPECT_NEAR(landed.bottom, ground, 15) << kind;
    const bool hasHole = !paintedBox([&](Canvas& g) { craft.paintHole(g); }).isEmpty();
    EXPECT_EQ(hasHole, kind >= 3) << "only the heavy one digs itself in";
    // After landing it has to leave again: 90 updates later its lowest painted point is more than
    // 50 above the ground.
    for (int i = 0; i < 90; i++) craft.update();
    EXPECT_LT(seen().bottom, ground - 50) << kind;
  }
}

TEST_F(GatesAndCrafts, ACraftTakesAnotherPlayerOffTheMap) {
  const auto other = std::make_shared<Char>();
  const auto craft = std::make_shared<Transport>(480, 230, 0, 1, false, false, 0);
  // The shared id ties the craft to its passenger, who is not the own player here.
  other->charId = craft->charId = 7;
  MapThings::instance().chars = {other};
  EXPECT_NE(fly(craft), -1);
  EXPECT_TRUE(MapThings::instance().chars.empty());
}

TEST_F(GatesAndCrafts, CraftWithoutGroundBelowLetsThePlayerOut) {
  // With no cell to stand on there is nothing to land on, yet the flight has to end and must not
  // keep the player inside.
  for (TileMap::Cell& cell : map.cells) cell.flags = 0;
  player.inTransport = true;
  EXPECT_NE(fly(std::make_shared<Transport>(480, 5, 0, 1, true, true, 0)), -1);
  EXPECT_FALSE(player.inTransport);
}

TEST_F(ConnectedTest, TheServerHearsWhereOneIsBeforeOneGoesThroughAGate) {
  TileMap& map = TileMap::instance();
  map.setGrid({40, 20, std::vector<int>(800)});
  map.mapId = 5;
  OwnChar& own = Char::getOwnChar();
  const struct {
    int x;
    bool isRaceGate;
    std::string request;
  } gates[]{{500, false, "requestGateChange"}, {510, true, "requestGateChangeSpecial"}};
  for (const auto& gate : gates) {
    map.gates.clear();
    Waypoint::add(480, 200, 528, 240, true, gate.isRaceGate, "Rừng");
    map.gates.front()->label->visible = true;
    own.x = gate.x;
    own.y = 230;
    // Going through the first gate may have left this request set, so it is cleared before the
    // second is tried.
    Char::getOwnChar().exitRequested = false;
    // Collects and drops what was sent before, so that the next call returns just the messages
    // caused by the press. The player already stands inside the gate, so these go out at once,
    // without a walk.
    asked();
    map.gates.front()->label->command->perform();
    const std::vector<std::string> said = asked();
    ASSERT_EQ(said.size(), 2u);
    EXPECT_TRUE(said[0].starts_with("sendMove inAir=1 x=" + std::to_string(gate.x))) << said[0];
    EXPECT_EQ(said[1], gate.request);
  }
}
